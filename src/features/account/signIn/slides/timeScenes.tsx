import { Circle, ClipPath, Defs, G, Path, Rect } from '@/components/icons/svg';
import { avatarColors, colors } from '@/components/theme';
import { Card, Mark, Person, Pill, Rule, Scene, type SceneProps, Time, Words } from './parts';

/** The dial of a running day above its card. */
export const ClockInScene = (props: SceneProps) => (
  <Scene {...props}>
    <G fill="none" stroke={colors.white} strokeWidth={40} strokeLinecap="round">
      <Circle cx={180} cy={150} r={122} opacity={0.16} />
      <Path d="M180 28A122 122 0 1 1 125 258.9" />
      <Path d="M180 150L130.4 261.5" />
    </G>
    <Card x={16} y={202} width={328} height={120} />
    <Person ring x={45} y={234} name="Amara Okafor" color={avatarColors[3]} />
    <Mark x={231} y={234} radius={7.5} width={1.8} />
    <Time x={328} y={243} size={28} unit={15} hours="6" minutes="52" color={colors.highlight} />
    <Pill x={32} y={262} width={143} height={44} label="Start Break" />
    <Pill x={185} y={262} width={143} height={44} label="Clock Out" />
  </Scene>
);

const STREETS = 'M-20 96L380 -12M-20 206L380 98M70 -20L128 230M216 -20L282 230';
const HOUSES = [
  [24, 100, 34],
  [104, 78, 30],
  [140, 68, 40],
  [236, 42, 44],
  [288, 28, 34],
  [30, 22, 40],
  [120, 4, 50],
  [146, 184, 46],
  [200, 170, 44],
  [296, 142, 44],
] as const;
const TREES = [
  [92, 118, 6],
  [112, 126, 4.5],
  [196, 100, 6],
  [206, 108, 4],
  [312, 84, 6],
  [60, 170, 6],
] as const;

/** Where a shift began and ended, on a map above its times. */
export const GpsScene = (props: SceneProps) => (
  <Scene {...props}>
    <Defs>
      <ClipPath id="map">
        <Path d="M16 200V26a16 16 0 0 1 16-16H328a16 16 0 0 1 16 16V200z" />
      </ClipPath>
    </Defs>
    <Card x={16} y={10} width={328} height={312} />
    <G clipPath="url(#map)">
      <Rect width={360} height={200} fill={colors.lightGrey} />
      {HOUSES.map(([x, y, width]) => (
        <Rect
          key={`${x}`}
          x={x}
          y={y}
          width={width}
          height={30}
          rx={2}
          fill={colors.bgDark}
          transform={`rotate(-15 ${x} ${y})`}
        />
      ))}
      {TREES.map(([x, y, radius]) => (
        <Circle key={`${x}`} cx={x} cy={y} r={radius} fill="#CFDDBF" />
      ))}
      <Path d={STREETS} stroke={colors.white} strokeWidth={20} />
      <Path
        d="M90 66L114 170L255 132"
        fill="none"
        stroke={colors.highlight}
        strokeWidth={4}
        strokeDasharray="1 8"
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </G>
    <Pin x={90} y={66} />
    <Pin x={255} y={132} />
    <Person x={45} y={228} name="Ben Hartley" color={avatarColors[2]} />
    <Time x={328} y={235} size={20} unit={13} hours="8" minutes="15" />
    <Rect x={32} y={250} width={296} height={4} rx={2} fill={avatarColors[2]} />
    <Words x={32} y={280} size={18} weight="semibold">
      7:02 am
    </Words>
    <Words x={328} y={280} size={18} weight="semibold" anchor="end">
      3:47 pm
    </Words>
    <Words x={32} y={302} size={13} color={colors.textMeta}>
      14 Mill Lane
    </Words>
    <Words x={328} y={302} size={13} color={colors.textMeta} anchor="end">
      2 Ferry Street
    </Words>
  </Scene>
);

const Pin = ({ x, y }: { x: number; y: number }) => (
  <>
    <Circle cx={x} cy={y} r={30} fill={colors.highlight} opacity={0.16} />
    <Circle cx={x} cy={y} r={14} fill={colors.white} />
    <Mark x={x} y={y} radius={7} width={3.4} />
  </>
);

const DAYS = [
  ['Mon', 9, 'worked'],
  ['Tue', 10, 'worked'],
  ['Wed', 11, 'chosen'],
  ['Thu', 12, 'planned'],
  ['Fri', 13, 'planned'],
  ['Sat', 14, undefined],
] as const;
const SHIFTS = [
  { name: 'Amara Okafor', time: '7:00 am - 3:30 pm', place: 'Alder Pharmacy', color: avatarColors[3] },
  { name: 'Ella Byrne', time: '9:00 am - 5:00 pm', place: 'Quay Market Hall', color: avatarColors[10] },
  { name: 'Daniel Cho', time: '12:00 pm - 8:00 pm', place: 'Alder Pharmacy', color: avatarColors[8] },
] as const;

/** A week with its planned days, and the shifts of one of them. */
export const ScheduleScene = (props: SceneProps) => (
  <Scene {...props}>
    <Card x={16} y={10} width={328} height={312} />
    {DAYS.map(([name, day, state], index) => {
      const x = 47 + index * 53.2;
      const isFull = state === 'worked' || state === 'chosen';
      return (
        <G key={name}>
          <Words x={x} y={36} size={12} color={colors.textMeta} anchor="middle">
            {name}
          </Words>
          {state && <Circle cx={x} cy={61} r={16} fill={colors.highlight} />}
          {state === 'chosen' && <Circle cx={x} cy={61} r={12.5} fill={colors.darkGrey} />}
          {state === 'planned' && <Circle cx={x} cy={61} r={13} fill={colors.white} />}
          <Words
            x={x}
            y={66}
            size={14}
            weight={isFull ? 'bold' : 'regular'}
            color={isFull ? colors.white : colors.text}
            anchor="middle"
          >
            {day}
          </Words>
        </G>
      );
    })}
    <Rule x={16} y={92} width={328} />
    {SHIFTS.map(({ name, time, place, color }, index) => {
      const y = 106 + index * 70;
      return (
        <G key={name}>
          <Rect x={32} y={y} width={296} height={60} rx={8} fill={color} opacity={0.14} />
          <Rect x={32} y={y} width={4} height={60} rx={2} fill={color} />
          <Words x={48} y={y + 25} size={16} weight="semibold">
            {name}
          </Words>
          <Words x={48} y={y + 46} size={13} color={colors.textMeta}>
            {place}
          </Words>
          <Words x={316} y={y + 25} size={13} weight="semibold" anchor="end">
            {time}
          </Words>
        </G>
      );
    })}
  </Scene>
);

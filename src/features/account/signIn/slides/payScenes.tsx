import { Circle, G, Path, Rect } from '@/components/icons/svg';
import { avatarColors, colors } from '@/components/theme';
import { Card, Person, Pill, Rule, Scene, type SceneProps, Time, Words } from './parts';

const HOURS = [
  { name: 'Amara Okafor', hours: '76', minutes: '30' },
  { name: 'Ben Hartley', hours: '81', minutes: '15' },
  { name: 'Daniel Cho', hours: '64', minutes: '00' },
  { name: 'Ella Byrne', hours: '72', minutes: '45' },
];

/** The hours of a pay period as a page, and the files that it can become. */
export const ReportScene = (props: SceneProps) => (
  <Scene {...props}>
    <Card x={36} y={10} width={288} height={286} />
    <Words x={56} y={44} size={20} weight="bold">
      Mar 1 - Mar 15
    </Words>
    <Words x={56} y={64} size={13} color={colors.textMeta}>
      Larkfield Joinery
    </Words>
    {HOURS.map(({ name, hours, minutes }, index) => {
      const y = 80 + index * 34;
      return (
        <G key={name}>
          <Rule x={56} y={y} width={248} />
          <Words x={56} y={y + 22}>
            {name}
          </Words>
          <Time x={304} y={y + 22} size={15} unit={12} hours={hours} minutes={minutes} />
        </G>
      );
    })}
    <Rect x={56} y={216} width={248} height={2} fill={colors.text} />
    <Words x={56} y={242} size={16} weight="bold">
      Total
    </Words>
    <Time x={304} y={242} size={18} unit={13} hours="294" minutes="30" color={colors.highlight} />
    <File x={84} label="PDF" color={colors.red} />
    <File x={190} label="XLSX" color={colors.green} />
  </Scene>
);

const File = ({ x, label, color }: { x: number; label: string; color: string }) => (
  <>
    <Card x={x} y={268} width={86} height={54} />
    <Path d={`M${x + 14} 281h9l6 6v20h-15z`} fill={color} />
    <Path d={`M${x + 23} 281l6 6h-6z`} fill={colors.white} opacity={0.6} />
    <Words x={x + 36} y={300} size={14} weight="bold">
      {label}
    </Words>
  </>
);

const WAGES = [
  { name: 'Amara Okafor', amount: '$1,836.00', color: avatarColors[3], paid: true },
  { name: 'Ben Hartley', amount: '$1,950.00', color: avatarColors[2], paid: true },
  { name: 'Ella Byrne', amount: '$1,600.50', color: avatarColors[10], paid: false },
] as const;

/** What each person is owed, and who has been paid. */
export const PayrollScene = (props: SceneProps) => (
  <Scene {...props}>
    <Card x={16} y={10} width={328} height={312} />
    <Words x={32} y={40} size={13} color={colors.textMeta}>
      Mar 1 - Mar 15
    </Words>
    <Words x={32} y={72} size={28} weight="bold">
      $5,386.50
    </Words>
    {WAGES.map(({ name, amount, color, paid }, index) => {
      const y = 90 + index * 54;
      return (
        <G key={name}>
          <Rule x={32} y={y} width={296} />
          <Person x={45} y={y + 27} name={name} color={color} />
          <Words x={300} y={y + 32.5} size={16} weight="semibold" anchor="end">
            {amount}
          </Words>
          <Circle
            cx={318}
            cy={y + 27}
            r={9}
            fill={paid ? colors.highlight : colors.white}
            stroke={paid ? colors.highlight : colors.lightGreyUnderlay}
            strokeWidth={1.5}
          />
          {paid && (
            <Path
              d={`M313.8 ${y + 27.4}l3 3 5.6 -6`}
              fill="none"
              stroke={colors.white}
              strokeWidth={2}
              strokeLinecap="round"
              strokeLinejoin="round"
            />
          )}
        </G>
      );
    })}
    <Pill filled x={32} y={262} width={296} height={44} label="Mark as paid" />
  </Scene>
);

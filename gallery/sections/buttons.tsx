/*
 * Shows the buttons in their states. For AppButton, ButtonSmall and IconButton, States lays the
 * entries of one shared table over a set of base props and hands each result to a draw function.
 * Variants that do not fit the table are written out as rows of their own. Presses do nothing
 * except in Toggled, which keeps a value so that the change can be seen.
 */
import { type ReactNode, useState } from 'react';
import { AppButton, type AppButtonProps } from '@/components/buttons/AppButton';
import { AppPressable } from '@/components/surfaces/AppPressable';
import { ButtonSmall, type ButtonSmallProps } from '@/components/buttons/ButtonSmall';
import { CheckMarkButton } from '@/components/buttons/CheckMarkButton';
import { BottomSheetConfirmButton, ConfirmCancelButtons, DeleteButton } from '@/components/dialogs/dialogButtons';
import { SvgIds } from '@/components/icons/Icon';
import { IconButton, type IconButtonProps, ModalCloseButton } from '@/components/buttons/IconButton';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { Row, State } from '../Row';

/**
 * Passed even though it does nothing, because a button without onPress is a case of its own, shown
 * under "without onPress".
 */
const press = () => {};

// The browser toolkit shows these states when it is told to.
const hovered: object = { testOnly_hovered: true };
/**
 * The type is a bare object so that it can be spread into props that do not declare the key. It
 * has an effect only if the component hands the key on to the toolkit's pressable.
 */
const pressed: object = { testOnly_pressed: true };

/**
 * The props come last, so an onPress among them would replace the empty one. States calls these
 * three as plain functions, not as components: a hook used in one would belong to States and run
 * inside its loop.
 */
const appButton = (props: AppButtonProps) => <AppButton onPress={press} {...props} />;
const buttonSmall = (props: ButtonSmallProps) => <ButtonSmall onPress={press} {...props} />;
const iconButton = (props: IconButtonProps) => <IconButton onPress={press} {...props} />;

export default function Buttons() {
  // Long labels are set against small widths, 170 for the German title and 150 for the hall's
  // name, to show what happens when the room runs out; numberOfLines holds the second to one line.
  // The list in the AppPressable row is fixed, so the index will do as a key.
  return (
    <>
      <States
        title="AppButton, highlighted"
        width={170}
        draw={appButton}
        props={{ title: 'Clock In', highlighted: true }}
      />
      <States title="AppButton" width={170} draw={appButton} props={{ title: 'Submit' }} />
      <States
        title="AppButton, icon"
        width={170}
        draw={appButton}
        props={{ title: 'Schließen', icon: SvgIds.camera }}
      />
      <Row title="AppButton, variants">
        <State name="iconLoader" width={170}>
          <AppButton title="Publish" loading iconLoader icon={SvgIds.task} />
        </State>
        <State name="relativeSpinner" width={170}>
          <AppButton title="Publish" loading relativeSpinner />
        </State>
        <State name="color" width={170}>
          <AppButton title="Delete" color={colors.red} titleStyle={AppTheme.subtitleMediumWhite} onPress={press} />
        </State>
        <State name="long, loading" width={170}>
          <AppButton title="Arbeitszeitnachweise herunterladen" highlighted loading />
        </State>
      </Row>
      <States title="ButtonSmall" draw={buttonSmall} props={{ label: 'Publish' }} />
      <States
        title="ButtonSmall, light"
        draw={buttonSmall}
        props={{ label: 'Notes', svgId: SvgIds.note, lightStyle: true }}
      />
      <Row title="ButtonSmall, variants">
        <State name="rightIcon">
          <ButtonSmall label="More" svgId={SvgIds.arrowDown} rightIcon lightStyle onPress={press} />
        </State>
        <State name="two lines">
          <ButtonSmall line1="Mark" line2="Paid" onPress={press} />
        </State>
        <State name="bigPadding">
          <ButtonSmall label="Timeline" bigPadding onPress={press} />
        </State>
        <State name="cut at its end" width={150}>
          <ButtonSmall
            label="Quay Market Hall, north wing"
            svgId={SvgIds.job}
            lightStyle
            onPress={press}
            labelProps={{ numberOfLines: 1 }}
          />
        </State>
        <State name="without onPress">
          <ButtonSmall label="Quay Market Hall" svgId={SvgIds.job} lightStyle />
        </State>
      </Row>
      <States title="IconButton" draw={iconButton} props={{ icon: SvgIds.edit }} />
      <States title="IconButton, light" draw={iconButton} props={{ icon: SvgIds.edit, lightStyle: true }} />
      <Row title="IconButton, dark" background={colors.secondary}>
        <IconButton icon={SvgIds.edit} darkStyle onPress={press} />
      </Row>
      <Row title="ModalCloseButton">
        <ModalCloseButton onPress={press} />
        <ModalCloseButton onPress={press} lightStyle />
        <ModalCloseButton onPress={press} darkStyle />
      </Row>
      <Row title="ConfirmCancelButtons">
        <State name="rest" width={220}>
          <ConfirmCancelButtons onCancel={press} onConfirm={press} />
        </State>
        <State name="disabled" width={220}>
          <ConfirmCancelButtons onCancel={press} onConfirm={press} confirmDisabled />
        </State>
        <State name="loading" width={220}>
          <ConfirmCancelButtons onCancel={press} onConfirm={press} loading />
        </State>
      </Row>
      <Row title="DeleteButton">
        <DeleteButton onPress={press} />
        <DeleteButton onPress={press} loading />
      </Row>
      <Row title="CheckMarkButton">
        <Toggled />
        <State name="inactive" width={280}>
          <CheckMarkButton title="Save" onPress={press} />
        </State>
        <State name="loading" width={280}>
          <CheckMarkButton title="Save" active loading onPress={press} />
        </State>
      </Row>
      <Row title="BottomSheetConfirmButton">
        <State name="rest" width={320}>
          <BottomSheetConfirmButton title="Add new task" onPress={press} />
        </State>
      </Row>
      <Row title="AppPressable">
        {[{}, hovered, pressed].map((state, index) => (
          <AppPressable key={index} {...state} onPress={press} style={{ padding: spacing('lg'), width: 200 }}>
            <Text style={AppTheme.subtitleMedium}>Amara Okafor</Text>
          </AppPressable>
        ))}
      </Row>
    </>
  );
}

/**
 * Holds the value for CheckMarkButton, which takes it as a prop. It starts as true, so the first
 * press shows the inactive look and the second brings the active one back.
 */
function Toggled() {
  const [active, setActive] = useState(true);
  return (
    <State name="press to change" width={280}>
      <CheckMarkButton title="Save" active={active} onPress={() => setActive(!active)} />
    </State>
  );
}

/**
 * Props ties the two fields together: the base props are checked against what the draw function
 * accepts.
 */
interface StatesProps<Props> {
  title: string;
  width?: number;
  /**
   * Common to the whole row; where a state has the same key, the state wins.
   */
  props: Props;
  /**
   * Called once for each entry of the table, so five times per row.
   */
  draw: (props: Props) => ReactNode;
}

/**
 * For the base { title: 'Submit' } the entry "disabled" gives { title: 'Submit', disabled: true },
 * and "rest" gives the base unchanged. The entries are typed as bare objects, so a misspelt key in
 * one is not reported by the type checker.
 */
function States<Props extends object>({ title, width, props, draw }: StatesProps<Props>) {
  return (
    <Row title={title}>
      {Object.entries(states).map(([name, state]) => (
        <State key={name} name={name} width={width}>
          {draw({ ...props, ...state })}
        </State>
      ))}
    </Row>
  );
}

/**
 * The keys serve as captions and as React keys, in the order written. The table may stand below
 * States, which reads it only when rendering, but hovered and pressed must be defined above it,
 * since they are read as the module loads.
 */
const states: Record<string, object> = {
  rest: {},
  hover: hovered,
  pressed,
  disabled: { disabled: true },
  loading: { loading: true },
};

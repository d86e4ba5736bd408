export {
  Circle,
  ClipPath,
  Defs,
  G,
  LinearGradient,
  Mask,
  Path,
  Rect,
  Stop,
  Svg as default,
  Text,
  TSpan,
} from 'react-native-svg';

const common = {
  resolver: 'react-native-worklets/jest/resolver.js',
  setupFiles: ['<rootDir>/jest.setup.cjs'],
  // Its source, as the phones' bundler takes it.
  moduleNameMapper: { '^@gorhom/bottom-sheet$': '<rootDir>/node_modules/@gorhom/bottom-sheet/src/index' },
  transform: { '\\.mjs$': 'babel-jest' },
  // Many packages ship modules only: transform all but the tools and what is CommonJS already.
  transformIgnorePatterns: [
    '/react-native-(reanimated|worklets)/plugin/',
    '/node_modules/(@babel|css-tree|jest-.*|react|react-test-renderer|scheduler)/',
  ],
};

module.exports = {
  projects: [
    { ...common, preset: 'jest-expo/android', testMatch: ['**/*.phone-test.ts?(x)'] },
    { ...common, preset: 'jest-expo/ios', testMatch: ['**/e2e/**/*.phone-test.ts?(x)'] },
  ],
};

module.exports = {
  preset: 'jest-expo/android',
  resolver: 'react-native-worklets/jest/resolver.js',
  setupFiles: ['<rootDir>/jest.setup.cjs'],
  testMatch: ['**/*.phone-test.ts?(x)'],
  transform: { '\\.mjs$': 'babel-jest' },
  // Many packages ship modules only: transform all but the tools and what is CommonJS already.
  transformIgnorePatterns: [
    '/react-native-(reanimated|worklets)/plugin/',
    '/node_modules/(@babel|css-tree|jest-.*|react|react-test-renderer|scheduler)/',
  ],
};

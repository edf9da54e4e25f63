import QtQuick

// Lets only whole numbers be typed.
RegularExpressionValidator { regularExpression: /\d*/ }

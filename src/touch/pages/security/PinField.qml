import QtQuick
import Tillora.Touch

// A PIN of up to six digits in one field.
TextField {
    label: "PIN"
    horizontalAlignment: TextInput.AlignHCenter
    echoMode: TextInput.Password
    passwordCharacter: "•"
    maximumLength: 6
    inputMethodHints: Qt.ImhDigitsOnly
    validator: RegularExpressionValidator { regularExpression: /\d*/ }
    font { family: Type.family; pixelSize: 24; letterSpacing: text === "" ? 0 : 10 }
}

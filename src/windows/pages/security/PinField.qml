import QtQuick
import Tillora.Windows

// A PIN of up to six digits in one field.
TextField {
    label: "PIN"
    implicitHeight: 44
    horizontalAlignment: TextInput.AlignHCenter
    echoMode: TextInput.Password
    passwordCharacter: "•"
    maximumLength: 6
    inputMethodHints: Qt.ImhDigitsOnly
    validator: RegularExpressionValidator { regularExpression: /\d*/ }
    font { family: Type.family; pixelSize: 18; letterSpacing: text === "" ? 0 : 8 }
}

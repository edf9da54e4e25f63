import QtQuick

// Around the fields of a form: they find its controller here.
FocusScope {
    property var form: null              // a RecordForm
    signal submitted()                   // Enter, in a line of text
}

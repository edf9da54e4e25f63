/*
 * Registers WinFrame for QML; its methods are inline in the header.
 */
#include "windows/shell/win_frame.h"
#include "core/widgets/qml_type.h"

TILLORA_QML_TYPE("Tillora.Windows", WinFrame)

#include "moc_win_frame.cpp"

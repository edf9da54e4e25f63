/*
 * Registers WinTone, so that QML can use its values.
 */
#include "windows/theme/win_tone.h"
#include "core/widgets/qml_type.h"

TILLORA_QML_TYPE("Tillora.Windows", WinTone)

#include "moc_win_tone.cpp"

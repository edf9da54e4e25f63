/*
 * Makes the conversions between minutes and clock text available to QML.
 */
#include "pages/forms/clock_text.h"
#include "core/widgets/qml_type.h"

TILLORA_QML_TYPE("Tillora.Pages", ClockText)
#include "moc_clock_text.cpp"

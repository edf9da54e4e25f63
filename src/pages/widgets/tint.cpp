/*
 * Makes the kinds of tint known to QML, nothing more.
 */
#include "pages/widgets/tint.h"
#include "core/widgets/qml_type.h"

TILLORA_QML_TYPE("Tillora.Pages", Tint)

#include "moc_tint.cpp"

#include "pages/riders/riders_phone_form.h"
#include "core/widgets/qml_type.h"

TILLORA_QML_TYPE("Tillora.Pages", RidersPhoneForm)
#include "moc_riders_phone_form.cpp"

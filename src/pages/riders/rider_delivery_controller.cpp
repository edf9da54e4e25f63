/*
 * Makes the single-delivery page's controller available to QML under Tillora.Pages.
 */
#include "pages/riders/rider_delivery_controller.h"
#include "core/widgets/qml_type.h"

TILLORA_QML_TYPE("Tillora.Pages", RiderDeliveryController)
#include "moc_rider_delivery_controller.cpp"

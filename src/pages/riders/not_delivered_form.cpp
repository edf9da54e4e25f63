/*
 * Lists the reasons to choose from; "Other" must stay spelled as asksOther() compares it.
 */
#include "pages/riders/not_delivered_form.h"
#include "core/widgets/qml_type.h"
#include "pages/widgets/choices.h"

QVariantList NotDeliveredForm::reasons() const
{
    return choices(QStringList{"Customer not reachable", "Wrong address", "Customer refused", "Other"}, [](const QString &reason) { return reason; });
}

TILLORA_QML_TYPE("Tillora.Pages", NotDeliveredForm)
#include "moc_not_delivered_form.cpp"

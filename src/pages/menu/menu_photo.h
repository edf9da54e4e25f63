#pragma once
// The photo of a dish or category. It is uploaded as soon as it is chosen, and is then the `image` of the form's draft.
#include "pages/forms/photo_choice.h"
#include "pages/forms/record_form.h"

QVariant menuPhotoOf(RecordForm *form, Providers &providers, const QString &restaurantId);      // for a photo field's `target`

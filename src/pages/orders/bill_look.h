/*
 * Picks the tint for a bill's tone; whatever is neither Success nor Warning becomes Danger.
 */
#pragma once
#include "features/orders/bill_texts.h"
#include "pages/widgets/tint.h"

inline Tint::Kind tintOf(BillTone tone)
{
    return tone == BillTone::Success ? Tint::Success : tone == BillTone::Warning ? Tint::Warning : Tint::Danger;
}

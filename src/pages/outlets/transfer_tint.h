/*
 * Picks the tint in which a transfer's status is shown; Cancelled leaves the switch and ends as
 * Danger.
 */
#pragma once
#include "features/outlets/transfer.h"
#include "pages/widgets/tint.h"

constexpr Tint::Kind tintOf(TransferStatus status)
{
    switch (status) {
    case TransferStatus::Requested: return Tint::Warning;
    case TransferStatus::Sent: return Tint::Info;
    case TransferStatus::Received: return Tint::Success;
    case TransferStatus::Cancelled: break;
    }
    return Tint::Danger;
}

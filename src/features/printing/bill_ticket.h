#pragma once
// The bill that a guest gets on paper.
#include "features/billing/bill_models.h"
#include "features/printing/raster.h"

class EscPos;
struct Restaurant;

// What the slip tells besides the bill itself.
struct SlipLoyalty {
    qint64 earned = 0, used = 0;                              // points
    std::optional<qint64> points = {}, wallet = {};           // what the customer has; the wallet in paise
    bool operator==(const SlipLoyalty &) const = default;
};
struct SlipDelivery {
    std::optional<QString> rider = {}, address = {}, landmark = {};
    bool operator==(const SlipDelivery &) const = default;
};
struct BillSlip {
    Bill bill;
    QMap<QString, QString> accountNames = {};                 // of the accounts that it was paid on, by their ids
    Payments paidAlready = {};                                // of a bill that isn't settled yet
    std::optional<QString> upiId = {};                        // that guests pay to
    std::optional<QString> payUrl = {}, feedbackUrl = {};     // guests scan them
    std::optional<SlipLoyalty> loyalty = {};
    std::optional<SlipDelivery> delivery = {};
    bool reprint = false;
    bool operator==(const BillSlip &) const = default;
};

void billTicket(EscPos &slip, const Restaurant &restaurant, const BillSlip &content, const Raster &logo = {});

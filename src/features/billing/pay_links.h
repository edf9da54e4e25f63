#pragma once
// The page of the guest website on which a guest pays a bill online.
#include "core/env.h"
#include "features/billing/bill_models.h"

struct OnlinePaySettings {
    bool qr = false;   // guests pay from the website
    bool bq = false;   // the printed bill's QR code leads there

    static OnlinePaySettings of(const Restaurant &restaurant);
};

QString gatewayName(const QString &code);    // of a service that takes online payments
qint64 billDue(const Bill &bill);
QString billPayUrl(const Env &env, const QString &site, const QString &billId);

// Nothing where the restaurant doesn't print it, has no website (an empty site), or the bill is not waiting for money.
std::optional<QString> billPayLinkFor(const Env &env, const Restaurant &restaurant, const Bill &bill, const QString &site);

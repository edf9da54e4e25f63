#pragma once
// The colours of known delivery apps, so that their orders are recognised from afar.
#include "features/billing/platform_setup.h"

inline QString brandColour(const QString &app)   // "#fc8019"; empty for an app that we don't know
{
    const auto colour = platformBrand(app);
    return colour ? QStringLiteral("#%1").arg(*colour & 0xffffff, 6, 16, QChar('0')) : QString();
}

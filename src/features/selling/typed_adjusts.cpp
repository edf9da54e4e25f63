/*
 * Turns a restaurant's saved presets and a cashier's typed input into BillAdjust values.
 * Percentages are held in percent and fixed amounts in paise, so a value means nothing without its
 * percent flag. Input that is refused comes back as an error text with no adjust.
 */
#include "features/selling/typed_adjusts.h"
#include "core/money/money.h"
#include "features/offers/offer_engine.h"
#include <cmath>

QList<BillAdjust> adjustPresets(const Restaurant &restaurant, AdjustSource source)
{
    const OfferBook book = OfferBook::fromSettings(restaurant.settings);
    const bool discount = source != AdjustSource::Charge;
    QList<BillAdjust> presets;
    // Charges that are automatic are skipped, while a discount is offered whether automatic or
    // not.
    for (const Adjustment &preset : discount ? book.discounts : book.charges)
        if (preset.active && (discount || !preset.automatic))
            presets << chargeAdjust(preset, discount);
    return presets;
}

QString adjustPresetText(const BillAdjust &preset, const QString &symbol)
{
    if (!preset.percent)
        return preset.name + " · " + formatPaise(qint64(preset.value), symbol);
    const QString percent = numberText(preset.value);
    // "5" is shown as "5.0%", and "12.5" as "12.5%".
    return preset.name + " · " + percent + (percent.contains('.') ? "%" : ".0%");
}

BillAdjust serviceCharge(int percent)
{
    return {.source = AdjustSource::Charge, .percent = true, .value = double(percent), .name = QStringLiteral("Service charge")};
}

TypedAdjust adjustFrom(AdjustSource source, const QString &label, bool percent, const QString &value)
{
    // "12.5" gives 1250: as a percentage it is divided back to 12.5, as money it stays 1250 paise.
    const std::optional<qint64> hundredths = parsePaise(value);   // of a percent or of a rupee
    if (!hundredths || *hundredths <= 0)
        return {.error = QStringLiteral("Enter an amount.")};
    // 10000 hundredths are 100 percent. Fixed amounts have no upper limit here.
    if (percent && *hundredths > 100 * 100)
        return {.error = QStringLiteral("A percentage is 100 at most.")};
    const QString name = label.simplified();
    return {.adjust = BillAdjust{
                .source = source,
                .percent = percent,
                .value = percent ? double(*hundredths) / 100 : double(*hundredths),
                .name = !name.isEmpty() ? name : source == AdjustSource::Charge ? QStringLiteral("Charge") : QStringLiteral("Discount"),
            }};
}

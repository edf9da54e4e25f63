/*
 * Holds the delivery settings as text while somebody edits them, checks that text, and turns it
 * into a settings patch or into DeliverySettings. DeliverySetup::of fills the fields, complaints()
 * tells what is wrong with them, and patch() expects that nothing is. settings() also copes with
 * half-typed text, so sampleDistances and chargePreview can show what customers would pay in the
 * meantime. Blank charge bands are skipped throughout.
 */
#include "features/setup/delivery_setup.h"
#include "core/money/money.h"
#include "features/account/account.h"
#include "features/delivery/delivery_distance.h"
#include <algorithm>
#include <cmath>

namespace {

// In paise: 1,00,000 and 10,00,000 in whole currency units. The complaint about the minimum order
// spells out the first one, so the two must change together.
constexpr qint64 mostPaise = 10'000'000, mostFreeAbove = 100'000'000;
// 2000 tenths are the 200 km that the complaints name; mostBands is a plain count, repeated in the
// text of bandsProblem().
constexpr int mostBands = 10, farthest = 2000;               // tenths of a km

QString amountText(const std::optional<qint64> &paise)
{
    return paise ? paiseText(*paise) : QString();
}

std::optional<double> numberIn(const QString &text)
{
    bool isNumber = false;
    const double number = text.trimmed().toDouble(&isNumber);
    return isNumber && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

bool isAmount(const QString &text, qint64 most)
{
    const auto paise = parsePaise(text);
    // Empty text is right, because every amount may be left out. Text that doesn't parse, a
    // negative amount and one above the limit are not.
    return text.trimmed().isEmpty() || (paise && *paise >= 0 && *paise <= most);
}

std::optional<qint64> amountIn(const QString &text, qint64 most)
{
    const auto paise = isAmount(text, most) ? parsePaise(text) : std::nullopt;
    // Zero counts as no amount, so "0", an empty field and text that isn't valid all give nothing.
    return paise.value_or(0) > 0 ? paise : std::nullopt;
}

std::optional<int> wholeIn(const QString &text, int least, int most)
{
    bool isNumber = false;
    const int number = text.trimmed().toInt(&isNumber);
    // Both bounds are included. Empty text and "20.5" are no whole numbers and give nothing.
    return isNumber && number >= least && number <= most ? std::optional(number) : std::nullopt;
}

double tenthsOf(double km)
{
    // Distances are stored and compared in whole tenths: 2.5 km is 25, and 0.04 km rounds to 0,
    // which is below the least distance allowed.
    return std::round(km * 10);
}

std::optional<DeliverySettings::Band> bandIn(const ChargeBandText &text)
{
    const auto km = numberIn(text.km);
    // An empty charge means free delivery within the band, but the distance has to be there.
    const auto fee = text.fee.trimmed().isEmpty() ? std::optional(0LL) : parsePaise(text.fee);
    return km && fee ? std::optional(DeliverySettings::Band{*km, *fee}) : std::nullopt;
}

}

DeliverySetup DeliverySetup::of(const Restaurant &restaurant)
{
    const DeliverySettings now = DeliverySettings::of(restaurant);
    // An unset radius or amount becomes an empty field. pay is "c" when prepaying is off, "u" when
    // collecting is off, and "cu" when both are allowed.
    DeliverySetup setup{.on = now.on, .other = now.other, .code = now.code, .photo = now.photo, .whatsApp = now.whatsApp, .pin = now.pin,
                        .radius = now.radiusKm ? distanceText(*now.radiusKm) : QString(), .minOrder = amountText(now.minOrder),
                        .freeAbove = amountText(now.freeAbove), .minutes = QString::number(now.prepMinutes), .speed = QString::number(now.speedKmh),
                        .pay = !now.allowsPrepaid ? "c" : !now.allowsCollect ? "u" : "cu", .fee = amountText(now.riderFee), .feeKm = amountText(now.riderFeeKm)};
    for (const DeliverySettings::Band &band : now.bands)
        setup.bands << ChargeBandText{distanceText(band.km), paiseText(band.fee)};
    return setup;
}

// Gives the first problem found, or empty text when there is none. Every band must be readable
// before their number, range and order are looked at.
QString DeliverySetup::bandsProblem() const
{
    std::vector<DeliverySettings::Band> read;
    for (const ChargeBandText &text : bands) {
        if (text.isBlank())
            continue;
        const auto band = bandIn(text);
        if (!band)
            return QStringLiteral("Fill in the distance and charge on every band.");
        read.push_back(*band);
    }
    if (read.size() > mostBands)
        return QStringLiteral("At most 10 charge bands.");
    double before = 0;
    for (const DeliverySettings::Band &band : read) {
        const double tenths = tenthsOf(band.km);
        if (tenths < 1 || tenths > farthest)
            return QStringLiteral("Each band is 0.1 to 200 km.");
        if (band.fee < 0)
            return QStringLiteral("A delivery charge cannot be below zero.");
        // Compared after rounding, so 5 km followed by 5.04 km is refused: both are 50 tenths.
        if (tenths <= before)
            return QStringLiteral("Each band goes farther than the one above it.");
        before = tenths;
    }
    return {};
}

std::vector<DeliverySettings::Band> DeliverySetup::readBands() const
{
    std::vector<DeliverySettings::Band> read;
    // All or nothing: a problem in one band leaves out all of them, so no partial list of charges
    // gets into a patch or a preview.
    for (const ChargeBandText &text : bandsProblem().isEmpty() ? bands : QList<ChargeBandText>())
        if (const auto band = text.isBlank() ? std::nullopt : bandIn(text))
            read.push_back(*band);
    return read;
}

QList<std::pair<QString, QString>> DeliverySetup::complaints(const QString &symbol) const
{
    QList<std::pair<QString, QString>> all;
    // Adds the complaint under the field's name when the check fails. All checks run, so one call
    // reports every wrong field, and an empty list means that the form can be saved.
    const auto need = [&all](bool isRight, const char *field, const QString &complaint) {
        if (!isRight)
            all.append({field, complaint});
    };
    const auto km = numberIn(radius);
    need(bandsProblem().isEmpty(), "bands", bandsProblem());
    need(radius.trimmed().isEmpty() || (km && tenthsOf(*km) >= 1 && tenthsOf(*km) <= farthest), "radius", QStringLiteral("The delivery radius is 0.1 to 200 km."));
    need(isAmount(freeAbove, mostFreeAbove), "freeAbove", QStringLiteral("Enter the bill amount for free delivery."));
    need(isAmount(minOrder, mostPaise), "minOrder", "Enter a minimum order up to " + symbol + "1,00,000.");
    // Unlike the amounts and the radius, minutes and speed may not be left empty.
    need(wholeIn(minutes, 1, 240).has_value(), "minutes", QStringLiteral("Cooking and packing time is 1 to 240 minutes."));
    need(wholeIn(speed, 5, 80).has_value(), "speed", QStringLiteral("Average speed is 5 to 80 km/h."));
    for (const auto &[field, text] : {std::pair("fee", fee), std::pair("feeKm", feeKm)})
        need(isAmount(text, mostPaise), field, QStringLiteral("Enter the rider pay as an amount, or leave it empty."));
    return all;
}

// Call it only when complaints() is empty, since wrong text isn't reported here: bands with a
// problem would come out as null, and minutes that are no number as 0. Every key is entered
// whether it changed or not, with null for what is off, empty or usual.
JsonObject DeliverySetup::patch() const
{
    const auto flag = [](bool on) { return on ? Json(1) : Json(nullptr); };
    const auto amount = [](const std::optional<qint64> &paise) { return paise ? Json(*paise) : Json(nullptr); };
    const auto unlessUsual = [](const QString &text, int usual) { return text.toInt() == usual ? Json(nullptr) : Json(text.toInt()); };
    // One flat list of distance in tenths and charge in paise by turns: 3 km for 20.00 and 5.5 km
    // for 40.00 become [30, 2000, 55, 4000].
    JsonArray charges;
    for (const DeliverySettings::Band &band : readBands()) {
        charges.push_back(qint64(tenthsOf(band.km)));
        charges.push_back(band.fee);
    }
    return {
        {"dl.on", flag(on)},
        {"rp.loc", pin ? Json(latLngJson(*pin)) : Json(nullptr)},
        {"dl.rad", radius.trimmed().isEmpty() ? Json(nullptr) : Json(qint64(tenthsOf(radius.toDouble())))},
        {"dl.min", amount(amountIn(minOrder, mostPaise))},
        {"dl.cb", charges.empty() ? Json(nullptr) : Json(charges)},
        {"dl.fr", amount(amountIn(freeAbove, mostFreeAbove))},
        {"dl.pt", unlessUsual(minutes, 20)},
        {"dl.sp", unlessUsual(speed, 20)},
        {"dl.pay", pay == u"cu" ? Json(nullptr) : Json(jsonText(pay))},
        {"dl.oth", flag(other)},
        {"dl.otp", flag(code)},
        {"dl.ph", flag(photo)},
        {"dl.wa", flag(whatsApp)},
        {"dl.fee", amount(amountIn(fee, mostPaise))},
        {"dl.fkm", amount(amountIn(feeKm, mostPaise))},
    };
}

DeliverySettings DeliverySetup::settings(const DeliverySettings &before) const
{
    const auto km = numberIn(radius);
    // Minutes and speed that can't be read keep their earlier value, while wrong amounts and bands
    // count as not set. The ranges are wider than in complaints(), so the preview follows along
    // during typing. Speed is raised to at least 5, as chargePreview divides by it: "2", on the
    // way to "25", counts as 5.
    return {
        .on = on,
        .pin = pin,
        .radiusKm = km && *km > 0 ? km : std::nullopt,
        .minOrder = amountIn(minOrder, mostPaise),
        .bands = readBands(),
        .freeAbove = amountIn(freeAbove, mostFreeAbove),
        .prepMinutes = wholeIn(minutes, 1, 100'000).value_or(before.prepMinutes),
        .speedKmh = std::max(5, wholeIn(speed, 0, 100'000).value_or(before.speedKmh)),
        .allowsCollect = pay != u"u",
        .allowsPrepaid = pay != u"c",
        .other = other,
        .code = code,
        .photo = photo,
        .whatsApp = whatsApp,
        .riderFee = amountIn(fee, mostPaise),
        .riderFeeKm = amountIn(feeKm, mostPaise),
    };
}

// 3 gives "3" and 2.5 gives "2.5", so whole distances show no decimals.
QString distanceText(double km)
{
    return km == std::floor(km) ? QString::number(qint64(km)) : QString::number(km, 'f', 1);
}

// Picks distances that show where the charge changes, each once. Bands up to 2 and 5 km give 2, 5
// and 6, the last being beyond the farthest band; with more than four bands only the first four
// are shown. A radius of 5 km gives 1, 3, 5 and 6, and one of 1 km just 1 and 2.
QList<double> sampleDistances(const DeliverySettings &settings)
{
    QList<double> samples;
    const auto add = [&samples](double km) {
        if (!samples.contains(km))
            samples << km;
    };
    if (!settings.bands.empty()) {
        for (size_t i = 0; i < std::min<size_t>(4, settings.bands.size()); ++i)
            add(settings.bands[i].km);
        if (settings.bands.size() <= 4)
            add(settings.bands.back().km + 1);
    } else if (settings.radiusKm) {
        add(1);
        if (*settings.radiusKm > 3)
            add(std::round(*settings.radiusKm / 2));
        add(*settings.radiusKm);
        add(*settings.radiusKm + 1);
    } else {
        samples = {1, 3, 5, 8};
    }
    return samples;
}

ChargePreview chargePreview(const DeliverySettings &settings, double km, const QString &symbol)
{
    DeliverySettings distanceOnly = settings;                // what else counts is said below
    distanceOnly.minOrder.reset();
    distanceOnly.freeAbove.reset();
    // The bill is 0 here, so the minimum order and the free delivery limit had to be cleared first
    // to let distance alone decide. No fee in the result means that the place is too far away.
    const DeliveryCharge charge = deliveryCharge(distanceOnly, 0, km);
    if (!charge.fee)
        return {.charge = QStringLiteral("Outside the delivery area"), .isOutside = true};
    // 5 km at 20 km/h is 15 minutes on the road; with 20 minutes of cooking the text says about
    // 35. The speed must not be zero, which DeliverySetup::settings sees to.
    const int ride = int(std::lround(km / settings.speedKmh * 60));
    return {
        .charge = *charge.fee > 0 ? formatPaise(*charge.fee, symbol) + " delivery" : QStringLiteral("Free delivery"),
        .time = QStringLiteral("About %1 min to the door (%2 cooking + %3 on the road)").arg(settings.prepMinutes + ride).arg(settings.prepMinutes).arg(ride),
    };
}

#include "moc_delivery_setup.cpp"

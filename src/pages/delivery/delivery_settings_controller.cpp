/*
 * Edits the delivery settings as a draft and describes to the page what the draft would mean. Each
 * edit writes to m_draft and calls complain() for its field without a text; summaries(), samples()
 * and preview() read the draft through typed(), which turns it into real settings on top of the
 * restaurant's own. On saving, changes() hands over what newIn() finds between the patches of
 * m_draft and m_opened.
 */
#include "pages/delivery/delivery_settings_controller.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/customers/map_text.h"
#include "pages/customers/place_form.h"
#include "pages/dialogs/dialogs.h"

static const QString dot = QStringLiteral(" · ");

QString DeliverySettingsController::symbol() const
{
    return currencySymbol(m_restaurant.currencyCode());
}

QString DeliverySettingsController::pin() const
{
    const auto &pin = m_draft.pin;
    // QString::number() ignores the user's locale, so the decimal sign stays a point and the comma
    // only parts the two numbers.
    return pin ? QString::number(pin->lat, 'f', 6) + ", " + QString::number(pin->lng, 'f', 6) : QString();
}

// The map, a pasted place and clearPin() all end here, so each of them also empties the pasted
// text.
void DeliverySettingsController::setPin(std::optional<LatLng> pin)
{
    m_draft.pin = pin;
    m_pasted.clear();
    complain("pasted");
}

void DeliverySettingsController::pickPin()
{
    launch(askPin(this));
}

Task<> DeliverySettingsController::askPin(QPointer<DeliverySettingsController> self)
{
    const auto picked = co_await askPlace(self, self->m_restaurantId, QStringLiteral("Restaurant location"), self->m_draft.pin);
    // The controller may be destroyed while the map is open, so self has to be checked again after
    // the wait. Closing the map without a choice leaves the pin as it was.
    if (self && picked)
        self->setPin(picked->place);
}

void DeliverySettingsController::clearPin()
{
    setPin({});
}

void DeliverySettingsController::paste(const QString &text)
{
    m_pasted = text;
    complain("pasted");
}

void DeliverySettingsController::usePasted()
{
    const QString text = m_pasted.trimmed();
    if (text.isEmpty())
        return;
    // Coordinates are looked for first, so the hint about short links appears only when the text
    // yields none.
    if (const auto place = coordinatesIn(text))
        setPin(place);
    else if (text.contains("maps.app.goo.gl") || text.contains("goo.gl/maps"))
        complain("pasted", QStringLiteral("Short links have no location in them. Open the link in Google Maps and copy the long link, or pick on the map."));
    else
        complain("pasted", QStringLiteral("No location found. Paste a Google Maps link or \"12.9716, 77.5946\"."));
}

QVariantList DeliverySettingsController::bands() const
{
    QVariantList all;
    for (const ChargeBandText &band : m_draft.bands)
        all << QVariantMap{{"km", band.km}, {"fee", band.fee}};
    return all;
}

QString DeliverySettingsController::bandsProblem() const
{
    // all_of is true for an empty list, so neither a missing band nor rows that are still blank
    // bring a problem. As soon as one row has text, the draft judges the bands.
    return std::ranges::all_of(m_draft.bands, &ChargeBandText::isBlank) ? QString() : m_draft.bandsProblem();
}

void DeliverySettingsController::addBand()
{
    m_draft.bands << ChargeBandText();
    complain("bands");
}

void DeliverySettingsController::removeBand(int place)
{
    // place is an index into m_draft.bands and has to exist; the rows after it move up by one, so
    // their places change.
    m_draft.bands.remove(place);
    complain("bands");
}

void DeliverySettingsController::setBand(int place, const QString &km, const QString &fee)
{
    m_draft.bands[place] = {km, fee};
    complain("bands");
}

QVariantList DeliverySettingsController::payments() const
{
    return {QVariantMap{{"value", "cu"}, {"text", "Both"}, {"help", "Choose on each order"}},
            QVariantMap{{"value", "c"}, {"text", "Collect on delivery"}, {"help", "The rider collects cash or UPI at the door"}},
            QVariantMap{{"value", "u"}, {"text", "Prepaid UPI"}, {"help", "Paid before it leaves; staff confirm it arrived"}}};
}

QVariantMap DeliverySettingsController::summaries() const
{
    const DeliverySettings now = typed();
    // The bands are taken as ordered by distance: front() and back() stand for the nearest and the
    // farthest. Three bands with fees from 20 to 60 that end at 8 km read as "3 bands", 20 to 60,
    // up to 8 km.
    const auto &bands = now.bands;
    QStringList area, door, pay;
    if (bands.empty())
        area << (now.radiusKm ? "Free up to " + distanceText(*now.radiusKm) + " km" : QStringLiteral("Any distance, no charge"));
    else if (bands.size() == 1)
        area << money(bands[0].fee) + " up to " + distanceText(bands[0].km) + " km";
    else
        area << QStringLiteral("%1 bands, %2 to %3, up to %4 km").arg(bands.size()).arg(money(bands.front().fee), money(bands.back().fee), distanceText(bands.back().km));
    // The radius is named only where it cuts the last band short: with bands up to 8 km, a radius
    // of 5 is added, and one of 10 is not.
    if (!bands.empty() && now.radiusKm && *now.radiusKm < bands.back().km)
        area << "radius " + distanceText(*now.radiusKm) + " km";
    if (now.freeAbove)
        area << "free above " + money(*now.freeAbove);
    if (now.minOrder)
        area << "min " + money(*now.minOrder);
    for (const auto &[on, text] : {std::pair(now.photo, "Photo"), std::pair(now.code, "Customer code"), std::pair(now.other, "\"Other\" payments"), std::pair(now.whatsApp, "WhatsApp updates")})
        if (on)
            door << text;
    if (now.riderFee)
        pay << money(*now.riderFee) + " a delivery";
    if (now.riderFeeKm)
        pay << money(*now.riderFeeKm) + " a km";
    // Reads the typed text itself, so that the summary shows what cannot be read as a whole number
    // as "?": " 030 " gives "30", while "2.5" and an empty text give "?".
    const auto orUnknown = [](const QString &text) {
        bool isNumber = false;
        const int number = text.trimmed().toInt(&isNumber);
        return isNumber ? QString::number(number) : QStringLiteral("?");
    };
    return {
        {"area", area.join(dot)},
        {"time", "Cooking and packing " + orUnknown(m_draft.minutes) + " min · riders " + orUnknown(m_draft.speed) + " km/h"},
        {"pay", m_draft.pay == u"c" ? "Collect on delivery" : m_draft.pay == u"u" ? "Prepaid UPI" : "Collect on delivery or prepaid UPI"},
        {"door", door.isEmpty() ? QStringLiteral("Nothing extra") : door.join(dot)},
        {"riderPay", pay.isEmpty() ? QStringLiteral("Not set") : pay.join(QStringLiteral(" + "))},
    };
}

QVariantList DeliverySettingsController::samples() const
{
    QVariantList all;
    for (const double km : sampleDistances(typed()))
        all << QVariantMap{{"value", km}, {"text", distanceText(km) + " km"}};
    return all;
}

double DeliverySettingsController::sample() const
{
    const QList<double> samples = sampleDistances(typed());
    // m_sample starts at -1, so the first distance is shown until one is picked. The doubles are
    // compared exactly, so a pick has to be a value from samples(). A pick that is no longer
    // offered is kept in m_sample and counts again once its distance returns. first() needs at
    // least one distance.
    return samples.contains(m_sample) ? m_sample : samples.first();
}

void DeliverySettingsController::setSample(double km)
{
    m_sample = km;
    emit changed();
}

QVariantMap DeliverySettingsController::preview() const
{
    const DeliverySettings now = typed();
    // Takes sample() and not m_sample, so the charge shown belongs to a distance that is offered
    // now.
    const ChargePreview shown = chargePreview(now, sample(), symbol());
    QStringList notes;
    if (now.freeAbove)
        notes << "Free on bills of " + money(*now.freeAbove) + " or more";
    if (now.minOrder)
        notes << "No delivery for bills below " + money(*now.minOrder);
    return {{"charge", shown.charge}, {"outside", shown.isOutside}, {"time", shown.time}, {"notes", notes.join(dot)}};
}

void DeliverySettingsController::tellSaved()
{
    showToast(this, QStringLiteral("Own delivery settings saved"), ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", DeliverySettingsController)
#include "moc_delivery_settings_controller.cpp"

/*
 * Turns a restaurant's stored settings into a draft the page can edit, and the draft back into a
 * patch of what has to be stored. RestaurantDraft::of fills the draft, the setters change it, and
 * changes() compares its form with the one at opening. A logo is uploaded as soon as it is picked,
 * but its key waits in the draft like everything else.
 */
#include "pages/settings/restaurant_settings_controller.h"
#include "core/widgets/qml_type.h"
#include "core/countries/countries.h"
#include "core/countries/currencies.h"
#include "core/countries/indian_states.h"
#include "features/account/place_text.h"
#include "features/auth/sign_in_rules.h"
#include "features/account/restaurant_profile.h"
#include "pages/dialogs/dialogs.h"
#include "pages/forms/photo_choice.h"
#include <QTimeZone>

namespace {

// The digits, without the country's code, which stands before the field.
QString phoneIn(const QString &typed, const QString &countryCode)
{
    QString digits = SignInRules::digitsOf(typed);
    const Country *country = countryByCode(countryCode);
    // Ten digits may begin with 91 themselves, so without a plus only twelve count as code and
    // number: 919876543210 becomes 9876543210, while 9198765432 stays.
    const bool isWholeIndian = countryCode == QLatin1String("IN") && digits.size() == 12 && digits.startsWith(QLatin1String("91"));
    if (country && (isWholeIndian || typed.trimmed().startsWith('+' + country->dial)))
        digits.remove(0, country->dial.size());
    // Comes after the code is gone, so that +91 09876543210 loses both the 91 and the 0.
    if (countryCode == QLatin1String("IN") && digits.size() == 11 && digits.startsWith('0'))   // as for a long-distance call
        digits.remove(0, 1);
    return digits;
}

}

RestaurantDraft RestaurantDraft::of(const Restaurant &restaurant)
{
    const RestaurantProfile now = RestaurantProfile::of(restaurant);
    const auto text = [](const std::optional<QString> &stored) { return stored.value_or(QString()); };
    RestaurantDraft draft{{.phone = text(now.phone), .email = text(now.email), .website = text(now.website), .address = text(now.address),
                           .gstin = text(now.gstin), .fssai = text(now.fssai), .vatNo = text(now.vatNo), .taxId = text(now.taxId),
                           .logoKey = now.logoKey, .currency = restaurant.currencyCode()}};
    // A closed day has no stored hours and gets the default ones, so there are times to show once
    // it is opened. Without a stored week all seven days keep the defaults.
    if (const auto week = storedOpeningHours(restaurant))
        for (size_t day = 0; day < week->size(); ++day)
            draft.days[day] = {.open = (*week)[day].has_value(), .hours = (*week)[day].value_or(OpenDay().hours)};
    return draft;
}

RestaurantForm RestaurantDraft::form() const
{
    // Copies the base part only. The draft's days are turned into hours below, where a closed day
    // becomes nullopt and its times are left out.
    RestaurantForm form = *this;
    for (size_t day = 0; day < form.hours.size(); ++day)
        form.hours[day] = days[day].open ? std::optional(days[day].hours) : std::nullopt;
    return form;
}

JsonObject RestaurantSettingsController::changes() const
{
    const JsonObject shown = restaurantSettingsPatch(m_restaurant, m_draft.form());
    // Both patches are made against the same m_restaurant, so a value that the form fills in by
    // itself is in both and drops out here.
    JsonObject changes = newIn(shown, restaurantSettingsPatch(m_restaurant, m_opened.form()));
    // What nobody has set yet holds from now on as it is shown.
    const Restaurant *now = restaurant();
    // Asks the account as it is now, not m_restaurant: if somebody else has set a currency
    // meanwhile, an untouched default must not overwrite it.
    if (now && !now->currency() && shown.contains("cur"))
        changes["cur"] = shown.at("cur");
    if (now && !storedOpeningHours(*now) && shown.contains("hr.wk"))
        changes["hr.wk"] = shown.at("hr.wk");
    return changes;
}

bool RestaurantSettingsController::write(const QString &field, const QVariant &value)
{
    return SettingsOf::write(field, field == u"phone" ? phoneIn(value.toString(), m_restaurant.country) : value);
}

QString RestaurantSettingsController::country() const
{
    const Country *country = countryByCode(m_restaurant.country);
    return country ? country->flag() + "  " + country->name : m_restaurant.country;
}

QString RestaurantSettingsController::state() const
{
    const IndianState *state = indianStateByCode(m_restaurant.state.value_or(QString()));
    return state ? state->name : QString();
}

QString RestaurantSettingsController::place() const
{
    return placeText(m_restaurant);
}

// Bills carry the time of this computer.
QString RestaurantSettingsController::timeZone() const
{
    const QTimeZone zone = QTimeZone::systemTimeZone();
    // Asked for the present moment, so daylight saving counts. 19800 seconds are 330 minutes and
    // give GMT+5:30; the sign is written apart because -210 would otherwise yield -3 and -30.
    const int minutes = zone.offsetFromUtc(QDateTime::currentDateTime()) / 60;
    const QString offset = QStringLiteral("GMT%1%2:%3").arg(minutes < 0 ? "−" : "+").arg(std::abs(minutes) / 60).arg(std::abs(minutes) % 60, 2, 10, QLatin1Char('0'));
    return QString::fromLatin1(zone.id()) + " · " + offset;
}

QString RestaurantSettingsController::dial() const
{
    const Country *country = countryByCode(m_restaurant.country);
    // A number stored with a plus brings its own code, and a second one must not stand before it.
    return country && !m_draft.phone.startsWith('+') ? '+' + country->dial : QString();
}

QVariantList RestaurantSettingsController::currencies() const
{
    QVariantList all;
    for (const Currency &currency : ::currencies())
        all << QVariantMap{{"value", currency.code}, {"text", currency.label}};
    return all;
}

QVariantList RestaurantSettingsController::days() const
{
    QVariantList week;
    // The number counts from Monday whatever day the week starts with, and is what the setters
    // expect back. With m_firstDay 6 the list begins with Sunday, number 6.
    for (const int number : weekFrom(m_firstDay)) {
        const OpenDay &day = m_draft.days[size_t(number)];
        week << QVariantMap{{"day", number}, {"name", dayName(number)}, {"open", day.open}, {"opens", day.hours.opens}, {"closes", day.hours.closes}};
    }
    return week;
}

QString RestaurantSettingsController::hoursSummary() const
{
    return openingHoursSummary(m_draft.form().hours, m_firstDay, m_hours24 ? Hours::TwentyFour : Hours::Twelve);
}

void RestaurantSettingsController::changeDay(int day, const std::function<void(OpenDay &)> &change)
{
    change(m_draft.days[size_t(day)]);
    emit changed();
}

void RestaurantSettingsController::setOpen(int day, bool open)
{
    changeDay(day, [open](OpenDay &d) { d.open = open; });
}

void RestaurantSettingsController::setOpens(int day, int minutes)
{
    changeDay(day, [minutes](OpenDay &d) { d.hours.opens = minutes; });
}

void RestaurantSettingsController::setCloses(int day, int minutes)
{
    changeDay(day, [minutes](OpenDay &d) { d.hours.closes = minutes; });
}

void RestaurantSettingsController::copyMonday()
{
    // The copy keeps fill from reading the element it is writing. Monday's open flag goes along,
    // so a closed Monday closes the whole week.
    m_draft.days.fill(OpenDay(m_draft.days[0]));
    emit changed();
    showToast(this, "Monday's hours copied to every day.");
}

void RestaurantSettingsController::pickLogo()
{
    // The right is checked first, as may() also tells who lacks it. While one logo is under way
    // another pick does nothing.
    if (may("settings", "change the logo") && !m_logoBusy)
        launch(takeLogo(this));
}

Task<> RestaurantSettingsController::takeLogo(QPointer<RestaurantSettingsController> self)
{
    const auto file = co_await pickPhoto(self);
    if (!file || !self)
        co_return;
    // Has to live until the key is in the draft, since pickLogo refuses a second logo while
    // m_logoBusy is set.
    const auto busy = during(self, &RestaurantSettingsController::m_logoBusy);
    const QString key = co_await uploadRestaurantLogo(self->providers(), readPhoto(*file));
    if (self)
        self->m_draft.logoKey = key;
}

void RestaurantSettingsController::removeLogo()
{
    if (!may("settings", "change the logo"))
        return;
    m_draft.logoKey.reset();
    emit changed();
}

void RestaurantSettingsController::tellSaved()
{
    showToast(this, "Restaurant settings saved", ToastKind::Success);
}

// Replaces the inherited answer, which would say that something was saved.
void RestaurantSettingsController::tellUnchanged()
{
    showToast(this, "No changes to save.");
}

TILLORA_QML_TYPE("Tillora.Pages", RestaurantSettingsController)
#include "moc_restaurant_settings_controller.cpp"

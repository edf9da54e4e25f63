#include "pages/settings/restaurant_settings_controller.h"
#include "core/widgets/qml_type.h"
#include "core/countries/countries.h"
#include "core/countries/currencies.h"
#include "core/countries/indian_states.h"
#include "features/account/place_text.h"
#include "features/auth/sign_in_rules.h"
#include "features/account/restaurant_profile.h"
#include "features/settings/settings_patch.h"
#include "pages/dialogs/dialogs.h"
#include "pages/forms/photo_choice.h"
#include <QTimeZone>

namespace {

const std::map<QString, QString RestaurantForm::*> textFields = {
    {"phone", &RestaurantForm::phone}, {"email", &RestaurantForm::email}, {"website", &RestaurantForm::website}, {"address", &RestaurantForm::address},
    {"gstin", &RestaurantForm::gstin}, {"fssai", &RestaurantForm::fssai}, {"vatNo", &RestaurantForm::vatNo}, {"taxId", &RestaurantForm::taxId},
};

// The digits, without the country's code, which stands before the field.
QString phoneIn(const QString &typed, const QString &countryCode)
{
    QString digits = SignInRules::digitsOf(typed);
    const Country *country = countryByCode(countryCode);
    const bool isWholeIndian = countryCode == QLatin1String("IN") && digits.size() == 12 && digits.startsWith(QLatin1String("91"));
    if (country && (isWholeIndian || typed.trimmed().startsWith('+' + country->dial)))
        digits.remove(0, country->dial.size());
    if (countryCode == QLatin1String("IN") && digits.size() == 11 && digits.startsWith('0'))   // as for a long-distance call
        digits.remove(0, 1);
    return digits;
}

}

void RestaurantSettingsController::reopen()
{
    const Restaurant *now = restaurant();
    if (!now || m_draft != m_opened || m_saving)
        return;
    m_stored = *now;
    m_draft = m_opened = draftOf(m_stored);
    emit changed();
}

RestaurantSettingsController::Draft RestaurantSettingsController::draftOf(const Restaurant &restaurant)
{
    const RestaurantProfile now = RestaurantProfile::of(restaurant);
    const auto text = [](const std::optional<QString> &stored) { return stored.value_or(QString()); };
    Draft draft{.form = {.phone = text(now.phone), .email = text(now.email), .website = text(now.website), .address = text(now.address),
                         .gstin = text(now.gstin), .fssai = text(now.fssai), .vatNo = text(now.vatNo), .taxId = text(now.taxId),
                         .logoKey = now.logoKey, .currency = restaurant.currencyCode()}};
    if (const auto week = storedOpeningHours(restaurant))
        for (size_t day = 0; day < week->size(); ++day)
            draft.days[day] = {.open = (*week)[day].has_value(), .hours = (*week)[day].value_or(Day().hours)};
    return draft;
}

RestaurantForm RestaurantSettingsController::filledForm() const
{
    RestaurantForm form = m_draft.form;
    for (size_t day = 0; day < form.hours.size(); ++day)
        form.hours[day] = m_draft.days[day].open ? std::optional(m_draft.days[day].hours) : std::nullopt;
    return form;
}

QString RestaurantSettingsController::country() const
{
    const Country *country = countryByCode(m_stored.country);
    return country ? country->flag() + "  " + country->name : m_stored.country;
}

QString RestaurantSettingsController::state() const
{
    const IndianState *state = indianStateByCode(m_stored.state.value_or(QString()));
    return state ? state->name : QString();
}

QString RestaurantSettingsController::place() const
{
    return placeText(m_stored);
}

// Bills carry the time of this computer.
QString RestaurantSettingsController::timeZone() const
{
    const QTimeZone zone = QTimeZone::systemTimeZone();
    const int minutes = zone.offsetFromUtc(QDateTime::currentDateTime()) / 60;
    const QString offset = QStringLiteral("GMT%1%2:%3").arg(minutes < 0 ? "−" : "+").arg(std::abs(minutes) / 60).arg(std::abs(minutes) % 60, 2, 10, QLatin1Char('0'));
    return QString::fromLatin1(zone.id()) + " · " + offset;
}

QVariantMap RestaurantSettingsController::texts() const
{
    QVariantMap texts;
    for (const auto &[name, field] : textFields)
        texts.insert(name, m_draft.form.*field);
    return texts;
}

QString RestaurantSettingsController::dial() const
{
    const Country *country = countryByCode(m_stored.country);
    return country && !m_draft.form.phone.startsWith('+') ? '+' + country->dial : QString();
}

void RestaurantSettingsController::edit(const QString &name, const QString &text)
{
    m_draft.form.*textFields.at(name) = name == QLatin1String("phone") ? phoneIn(text, m_stored.country) : text;
    emit changed();   // also when nothing has: the field then drops what doesn't belong in it
}

void RestaurantSettingsController::setCurrency(const QString &code)
{
    m_draft.form.currency = code;
    emit changed();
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
    for (const int number : weekFrom(m_firstDay)) {
        const Day &day = m_draft.days[size_t(number)];
        week << QVariantMap{{"day", number}, {"name", dayName(number)}, {"open", day.open}, {"opens", day.hours.opens}, {"closes", day.hours.closes}};
    }
    return week;
}

QString RestaurantSettingsController::hoursSummary() const
{
    return openingHoursSummary(filledForm().hours, m_firstDay, m_hours24 ? Hours::TwentyFour : Hours::Twelve);
}

void RestaurantSettingsController::changeDay(int day, const std::function<void(Day &)> &change)
{
    change(m_draft.days[size_t(day)]);
    emit changed();
}

void RestaurantSettingsController::setOpen(int day, bool open)
{
    changeDay(day, [open](Day &d) { d.open = open; });
}

void RestaurantSettingsController::setOpens(int day, int minutes)
{
    changeDay(day, [minutes](Day &d) { d.hours.opens = minutes; });
}

void RestaurantSettingsController::setCloses(int day, int minutes)
{
    changeDay(day, [minutes](Day &d) { d.hours.closes = minutes; });
}

void RestaurantSettingsController::copyMonday()
{
    m_draft.days.fill(Day(m_draft.days[0]));
    emit changed();
    showToast(this, "Monday's hours copied to every day.");
}

void RestaurantSettingsController::pickLogo()
{
    if (may("change the logo") && !m_logoBusy)
        launch(takeLogo(this));
}

Task<> RestaurantSettingsController::takeLogo(QPointer<RestaurantSettingsController> self)
{
    const auto file = co_await pickPhoto(self);
    if (!file || !self)
        co_return;
    const auto busy = during(self, &RestaurantSettingsController::m_logoBusy);
    const QString key = co_await uploadRestaurantLogo(self->providers(), self->m_restaurantId, readPhoto(*file));
    if (self)
        self->m_draft.form.logoKey = key;
}

void RestaurantSettingsController::removeLogo()
{
    if (!may("change the logo"))
        return;
    m_draft.form.logoKey.reset();
    emit changed();
}

void RestaurantSettingsController::save()
{
    if (m_saving || !may("change these settings"))
        return;
    const JsonObject patch = restaurantSettingsPatch(m_stored, filledForm());
    if (patch.empty())
        return showToast(this, "No changes to save.");
    launch(store(this, patch));
}

Task<> RestaurantSettingsController::store(QPointer<RestaurantSettingsController> self, JsonObject patch)
{
    const auto busy = during(self, &RestaurantSettingsController::m_saving);
    const Draft saved = self->m_draft;
    co_await saveRestaurantSettings(self->providers(), self->m_restaurantId, patch);
    if (!self)
        co_return;
    self->m_stored = self->m_stored.withSettings(applySettingsPatch(self->m_stored.settings, patch));
    self->m_opened = saved;
    showToast(self, "Restaurant settings saved", ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", RestaurantSettingsController)
#include "moc_restaurant_settings_controller.cpp"

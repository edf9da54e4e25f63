/*
 * Fills, checks and hands back a delivery address. start() opens a draft from the address given
 * or, without one, from the signed-in person and the restaurant. check() names the fields that are
 * wrong, and store() turns the draft into a ShipTo that is the form's answer; nothing is sent to
 * the server here.
 */
#include "pages/shop/shop_address_form.h"
#include "core/countries/indian_states.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include <QRegularExpression>

TILLORA_QML_TYPE("Tillora.Pages", ShopAddressForm)

static std::optional<QString> filled(const QString &typed)
{
    // Blank input becomes no value, so an optional line is absent and not an empty text.
    const QString text = typed.trimmed();
    return text.isEmpty() ? std::nullopt : std::optional(text);
}

// Takes the address by value, so the coroutine holds its own copy. store() is no coroutine itself
// and just passes this task on.
static Task<QVariant> answer(ShipTo address)
{
    co_return QVariant::fromValue(address);
}

void ShopAddressForm::start()
{
    const SignedIn *session = providers().get<SessionController>()->whoIsSignedIn();
    const OwnerUser person = session ? session->account.user : OwnerUser();
    const ShipTo before = m_address.value<ShipTo>();
    // The 91 goes only if exactly ten digits follow. A ten-digit number that happens to begin with
    // 91 has eight after it and stays whole.
    static const QRegularExpression ofIndia("\\A91(?=\\d{10}\\z)");
    const QString phone = person.phone.value_or(QString()).remove(ofIndia), state = restaurant() ? restaurant()->state.value_or(QString()) : QString();
    open(m_address.isValid() ? ShipDraft{.name = before.name, .phone = before.phone, .line1 = before.line1, .line2 = before.line2.value_or(QString()),
                                         .landmark = before.landmark.value_or(QString()), .city = before.city, .state = before.state, .pin = before.pin}
                             : ShipDraft{.name = person.fullName.value_or(QString()), .phone = phone, .line1 = {}, .line2 = {}, .landmark = {}, .city = {}, .state = state, .pin = {}});
}

QVariantList ShopAddressForm::states() const
{
    QVariantList all;
    for (const IndianState &state : indianStates())
        all << QVariantMap{{"value", state.code}, {"text", state.name}};
    return all;
}

ShopAddressForm::Errors ShopAddressForm::check() const
{
    // Both patterns cover the whole text: 560001 is a right PIN, 056001 isn't, for its leading
    // zero.
    static const QRegularExpression mobile("\\A[6-9]\\d{9}\\z"), pin("\\A[1-9]\\d{5}\\z");
    const struct { const char *field; bool isRight; const char *complaint; } rules[] = {
        {"name", filled(m_draft.name).has_value(), "Enter the name"},
        {"phone", mobile.match(m_draft.phone.trimmed()).hasMatch(), "Enter a 10-digit mobile number"},
        {"line1", filled(m_draft.line1).has_value(), "Enter the address"},
        {"city", filled(m_draft.city).has_value(), "Enter the city"},
        {"pin", pin.match(m_draft.pin.trimmed()).hasMatch(), "6 digits"},
        {"state", indianStateByCode(m_draft.state) != nullptr, "Choose the state"}};
    Errors errors;
    for (const auto &rule : rules)
        if (!rule.isRight)
            errors.emplaceBack(QString(rule.field), QString(rule.complaint));
    return errors;
}

Task<QVariant> ShopAddressForm::store(ShipDraft draft)
{
    // Trimmed the same way as in check(), so what is handed over is what was checked.
    return answer({.name = draft.name.trimmed(), .phone = draft.phone.trimmed(), .line1 = draft.line1.trimmed(), .line2 = filled(draft.line2), .landmark = filled(draft.landmark),
                   .city = draft.city.trimmed(), .state = draft.state, .pin = draft.pin.trimmed()});
}

#include "moc_shop_address_form.cpp"

/*
 * Reads the typed draft as loyalty settings, and works out from them the examples, the figures so
 * far and the result of a trial bill. readLoyaltySettings() does the reading for both sides:
 * problem() keeps the message it throws, settings() falls back to the stored settings, so the
 * texts have something to go by while somebody types. Saving has to pass maySave(), which shows
 * that message. offerHint() is apart from this and uses the device's database.
 */
#include "pages/loyalty/loyalty_settings_controller.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/loyalty/loyalty_texts.h"

TILLORA_QML_TYPE("Tillora.Pages", LoyaltySettingsController)

void LoyaltySettingsController::start()
{
    follow(m_board, loyaltyProvider(providers(), m_restaurantId));
    follow(m_customers, customersProvider(providers(), m_restaurantId));
    SettingsOf::start();
}

QString LoyaltySettingsController::symbol() const
{
    return currencySymbol(m_restaurant.currencyCode());
}

// Reads the draft just for the exception: the result is dropped, and an empty text means that the
// draft can be read.
QString LoyaltySettingsController::problem() const
try {
    (void)readLoyaltySettings(m_draft, symbol());
    return {};
} catch (const ValidationException &wrong) {
    return wrong.message;
}

// One wrong field brings back all the stored settings, so the examples ignore the other typed
// fields as well until it is right.
LoyaltySettings LoyaltySettingsController::settings() const
try {
    return readLoyaltySettings(m_draft, symbol());
} catch (const ValidationException &) {
    return LoyaltySettings::of(m_restaurant);
}

QString LoyaltySettingsController::pointsExample() const
{
    // The leading :: picks the free function; without it the name would find this method, which
    // takes no arguments.
    return ::pointsExample(settings(), symbol()).value_or(QString());
}

QString LoyaltySettingsController::walletExample() const
{
    return ::walletExample(settings(), symbol()).value_or(QString());
}

QVariantList LoyaltySettingsController::soFar() const
{
    // Points below zero count as 0 and don't reduce what others hold: 30, -10 and 20 make 50, not
    // 40.
    qint64 visits = 0, points = 0, held = 0;
    for (const CustomerLoyalty &one : *m_board) {
        visits += one.visits;
        points += std::max(0LL, one.points);
    }
    for (const Customer &customer : *m_customers)
        held += customer.advance();
    const auto fact = [](const char *label, const QString &value) { return QVariantMap{{"label", label}, {"value", value}}; };
    // The worth uses the typed point value, so it moves before anything is saved: 50 points at a
    // pointValue of 100 give money(5000).
    return {fact("Customers with visits", QString::number(m_board->size())), fact("Visits", QString::number(visits)),
            fact("Points outstanding", QString::number(points) + " (" + money(points * settings().pointValue) + ')'), fact("Wallet money held", money(held))};
}

QVariantMap LoyaltySettingsController::result() const
{
    // An amount or a number of points that can't be read counts as 0, as does the empty text
    // m_pointsHeld starts with.
    const PointsCalc calc = pointsCalc(settings(), symbol(), parsePaise(m_billAmount).value_or(0), m_pointsHeld.trimmed().toLongLong());
    return {{"earned", calc.earnedText}, {"worth", calc.worthText}, {"off", calc.offNote.value_or(QString())}, {"firstUse", calc.firstUseText}, {"redeem", calc.redeemText}};
}

bool LoyaltySettingsController::maySave()
{
    if (!may("settings", "change loyalty settings"))
        return false;
    const QString wrong = problem();
    if (!wrong.isEmpty())
        showToast(this, wrong, ToastKind::Error);
    // The base is asked only once the draft can be read.
    return wrong.isEmpty() && SettingsOf::maySave();
}

void LoyaltySettingsController::tellSaved()
{
    showToast(this, QStringLiteral("Loyalty settings saved"), ToastKind::Success);
}

void LoyaltySettingsController::offerHint()
{
    launch(hint(this));
}

Task<> LoyaltySettingsController::hint(QPointer<LoyaltySettingsController> self)
{
    const auto database = self->providers().get<AppDatabase>();
    // Looks for the key and sets it in one transaction, so that one call finds it new and later
    // ones don't.
    const auto isFirst = [](Tx &tx) {
        const QString key = QStringLiteral("hint.loyaltyCalc");
        const bool isNew = !getValue(tx, key);
        if (isNew)
            setValue(tx, key, QStringLiteral("1"));
        return isNew;
    };
    if (co_await database->transaction(isFirst) && self)
        emit self->hintWanted();
}

#include "moc_loyalty_settings_controller.cpp"

/*
 * Works out what a customer's loyalty card shows and opens the dialogs behind its buttons. The
 * values are computed from restaurant(), customer() and loyalty() on each call and not kept here.
 * topUp() and adjust() each build a form and pass it to ask(), which waits for the answer without
 * using it.
 */
#include "pages/loyalty/loyalty_controller.h"
#include "core/business_day.h"
#include "core/widgets/qml_type.h"
#include "features/loyalty/loyalty_settings.h"
#include "pages/loyalty/loyalty_questions.h"

TILLORA_QML_TYPE("Tillora.Pages", LoyaltyController)

LoyaltySettings LoyaltyController::settings() const
{
    return restaurant() ? LoyaltySettings::of(*restaurant()) : LoyaltySettings();
}

bool LoyaltyController::isShown() const
{
    // Points or visits gathered earlier keep the card visible after loyalty is switched off.
    return !customer().id.isEmpty() && (isOn() || loyalty().points != 0 || loyalty().visits != 0);
}

QVariantList LoyaltyController::balances() const
{
    const LoyaltySettings now = settings();
    const qint64 points = loyalty().points, owed = customer().balance, advance = customer().advance();
    QVariantList balances;
    // The worth needs points that are on and above zero: 40 points at a pointValue of 50 give
    // money(2000).
    if (hasPoints())
        balances << QVariantMap{{"icon", "starred"}, {"label", "Points"}, {"value", QString::number(points)}, {"owes", false},
                                {"caption", now.on && now.pointsOn && points > 0 ? "Worth " + money(points * now.pointValue) : QStringLiteral("Earned on paid bills")}};
    // A remaining advance keeps the wallet listed even when it is off.
    if (now.walletOn || advance > 0)
        balances << QVariantMap{{"icon", "wallet"}, {"label", "Wallet"}, {"value", money(advance)}, {"owes", owed > 0},
                                {"caption", owed > 0 ? "Owes " + money(owed) + " on credit" : QStringLiteral("Prepaid balance")}};
    return balances;
}

QVariantList LoyaltyController::facts() const
{
    const CustomerLoyalty now = loyalty();
    const QString last = now.lastVisit && now.visits > 0 ? dayLabel(QDateTime::fromSecsSinceEpoch(*now.lastVisit).date(), today()) : QStringLiteral("—");
    return {QVariantMap{{"label", "Visits"}, {"value", QString::number(now.visits)}}, QVariantMap{{"label", "Spent"}, {"value", money(now.spent)}},
            QVariantMap{{"label", "Last visit"}, {"value", last}}};
}

bool LoyaltyController::canTopUp() const
{
    const LoyaltySettings now = settings();
    // Without the :: the name would mean this method, which takes no arguments.
    return now.on && now.walletOn && ::canTopUp(*restaurant(), now);
}

void LoyaltyController::topUp()
{
    if (restaurant())
        launch(ask(this, QStringLiteral("TopUpDialog"), new TopUpForm(*restaurant(), customer())));
}

void LoyaltyController::adjust()
{
    if (restaurant())
        launch(ask(this, QStringLiteral("AdjustPointsDialog"), new AdjustPointsForm(*restaurant(), customerId(), loyalty().points)));
}

Task<> LoyaltyController::ask(QPointer<LoyaltyController> self, QString question, DialogForm *form)
{
    (void)co_await askForm<bool>(self, question, form);
}

#include "moc_loyalty_controller.cpp"

#pragma once
// What guests have paid online: from the table's code, the page of their delivery, or the link on their bill.
#include "core/async/task.h"
#include "core/json/json.h"
#include "core/providers.h"

enum class OnlinePayState { Applied, Paid, Extra, Failed, Created };   // Paid: not on the bill yet; Extra: the bill couldn't take it
QString onlinePayStateLabel(OnlinePayState state);
OnlinePayState onlinePayStateFromCode(const QString &code);            // Failed for what is no code

struct OnlinePay {
    QString id;
    qint64 at = 0;                           // milliseconds
    std::optional<QString> billId = {}, billNumber = {};
    qint64 amount = 0, refund = 0;           // what of it is to go back in all, from the gateway
    QString accountId, provider;
    bool live = false;
    OnlinePayState state = OnlinePayState::Failed;
    QString source;
    std::optional<qint64> paidAt = {};       // milliseconds
    std::optional<QString> gatewayId = {}, method = {}, note = {};

    static std::optional<OnlinePay> fromJson(const Json &value);
    QString sourceLabel() const;
    bool operator==(const OnlinePay &) const = default;
};
QList<OnlinePay> onlinePaysFrom(const JsonObject &reply);

// The newest, or those from `last` on: several may have its second, so it may come again.
constexpr int onlinePaysInPage = 50;
Task<QList<OnlinePay>> loadOnlinePays(Providers &providers, QString restaurantId, std::optional<OnlinePay> last);

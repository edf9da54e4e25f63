/*
 * Reads online payments from the server's replies and gives their states and sources names for the
 * screen. loadOnlinePays fetches a page and onlinePaysFrom turns it into records through
 * OnlinePay::fromJson. Times are seconds on the server and milliseconds here, so they are
 * converted on the way in and again when asking for older ones.
 */
#include "features/money/online_payments.h"
#include "core/enum_names.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"

namespace {

// Both tables follow the order of OnlinePayState; a new state needs its place in each.
constexpr EnumNames<OnlinePayState, 5> codes{{"applied", "paid", "extra", "failed", "created"}};
constexpr EnumNames<OnlinePayState, 5> labels{{"Paid", "Confirming", "Refund due", "Failed", "Started"}};

}

QString onlinePayStateLabel(OnlinePayState state) { return labels[state]; }
OnlinePayState onlinePayStateFromCode(const QString &code) { return codes.find(code).value_or(OnlinePayState::Failed); }

std::optional<OnlinePay> OnlinePay::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto id = textAt(json, "id");
    // Without an id there is no record; other fields fall back to a default or stay empty.
    if (!id)
        return std::nullopt;
    const auto paidAt = wholeAt(json, "paidAt");
    const qint64 amount = wholeAt(json, "amount").value_or(0);
    const OnlinePayState state = onlinePayStateFromCode(textAt(json, "st").value_or(QString()));
    // Only Extra has a refund: of 500 with 200 due it is 200, and without a due amount the full
    // 500.
    return OnlinePay{.id = *id,
                     .at = wholeAt(json, "at").value_or(0) * 1000,
                     .billId = textAt(json, "bill"),
                     .billNumber = textAt(json, "billNo"),
                     .amount = amount,
                     .refund = state == OnlinePayState::Extra ? wholeAt(json, "due").value_or(amount) : 0,
                     .accountId = textAt(json, "acc").value_or(QString()),
                     .provider = textAt(json, "pv").value_or(QString()),
                     .live = textAt(json, "mode") == u"live",
                     .state = state,
                     .source = textAt(json, "src").value_or(QString()),
                     .paidAt = paidAt ? std::optional(*paidAt * 1000) : std::nullopt,
                     .gatewayId = textAt(json, "gwPay"),
                     .method = textAt(json, "method"),
                     .note = textAt(json, "note")};
}

QString OnlinePay::sourceLabel() const
{
    // Any other source, an empty one included, reads as "Website".
    return source == u"b" ? QStringLiteral("Bill QR") : source == u"t" ? QStringLiteral("Table QR") : source == u"o" ? QStringLiteral("Delivery page") : QStringLiteral("Website");
}

QList<OnlinePay> onlinePaysFrom(const JsonObject &reply)
{
    return readEach(elementsOf(reply.if_contains("items")), OnlinePay::fromJson);
}

Task<QList<OnlinePay>> loadOnlinePays(Providers &providers, QString restaurantId, std::optional<OnlinePay> last)
{
    const auto api = providers.get<ApiClient>();
    // The added second keeps payments that share the last one's second: 1700000 ms asks for those
    // before 1701, so that second 1700 is read again. Callers must expect repeats.
    const QString older = last ? "?before=" + QString::number(last->at / 1000 + 1) : QString();
    co_return onlinePaysFrom(co_await api->get(restaurantPath(restaurantId, "/online-pays" + older)));
}

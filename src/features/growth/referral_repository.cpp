/*
 * Sends the wallet requests and decodes the replies. Adding a code and asking for a payout also
 * read the wallet from their own reply, so the caller has the new state without a second request.
 */
#include "features/growth/referral_repository.h"
#include "core/network/api_client.h"

std::shared_ptr<ReferralRepository> ReferralRepository::build(Providers &providers)
{
    return std::make_shared<ReferralRepository>(providers.get<ApiClient>(), *providers.get<Clock>());
}

Task<Wallet> ReferralRepository::wallet()
{
    const auto self = shared_from_this();
    co_return Wallet::fromJson(co_await m_api->get("/v1/wallet"), m_clock.milliseconds());
}

Task<ReferralRepository::AddedCode> ReferralRepository::applyCode(QString code)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->post("/v1/referral", JsonObject{{"code", jsonText(code.trimmed())}});
    const Json *agent = memberOf(reply, "agent");
    // Only the JSON value true counts; a missing field or another type means it was not an agent's
    // code.
    co_return AddedCode{.agent = agent && *agent == true,
                        .referrerName = maybeText(groupAt(reply, "referrer"), "name"),
                        .wallet = Wallet::fromJson(reply, m_clock.milliseconds())};
}

Task<ReferralRepository::Withdrawal> ReferralRepository::requestPayout(QString upi, std::optional<QString> pan, std::optional<QString> panName)
{
    const auto self = shared_from_this();
    JsonObject body{{"upi", jsonText(upi.trimmed())}};
    // The PAN goes out in capitals, however it was typed.
    putTrimmed(body, "pan", pan ? std::optional(pan->toUpper()) : std::nullopt);
    putTrimmed(body, "panName", panName);
    const JsonObject reply = co_await m_api->post("/v1/wallet/payout", body);
    // The clock is read once, so the payout and the wallet get the same time wherever the reply
    // gives none.
    const qint64 now = m_clock.milliseconds();
    co_return Withdrawal{.payout = Payout::fromJson(needObject(reply, "payout"), now), .wallet = Wallet::fromJson(reply, now)};
}

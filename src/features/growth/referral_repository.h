#pragma once
// The calls about an owner's referral wallet. Nothing of it is kept on this device.
#include "core/async/task.h"
#include "core/providers.h"
#include "features/growth/referral_wallet.h"

class ApiClient;

class ReferralRepository : public std::enable_shared_from_this<ReferralRepository> {
public:
    struct AddedCode {
        bool agent = false;                  // a sales agent's, not another owner's
        std::optional<QString> referrerName = {};
        Wallet wallet = {};
    };
    struct Withdrawal {
        Payout payout = {};
        Wallet wallet = {};
    };

    ReferralRepository(std::shared_ptr<ApiClient> api, Clock clock) : m_api(std::move(api)), m_clock(std::move(clock)) {}
    static std::shared_ptr<ReferralRepository> build(Providers &providers);

    Task<Wallet> wallet();
    Task<AddedCode> applyCode(QString code);                                 // as normalizeRefCode() or agentCodeOf() gave it
    // All that is available. PAN and name only where tax is kept back.
    Task<Withdrawal> requestPayout(QString upi, std::optional<QString> pan = {}, std::optional<QString> panName = {});

private:
    std::shared_ptr<ApiClient> m_api;
    Clock m_clock;
};

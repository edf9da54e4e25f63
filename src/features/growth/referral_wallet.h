#pragma once
// What an owner earns by bringing other owners: a code to share, and a wallet that is paid out by UPI. The server decides every amount.
#include "core/clock.h"
#include "core/json/json.h"
#include <QDate>

struct WalletRules {
    double first = 15, renewal = 10;         // percent of what the other restaurant pays, before GST
    int holdDays = 7;                        // before an earning can be withdrawn
    qint64 minPayout = 50'000;
    qint64 tdsThreshold = 2'000'000;         // paid out within a financial year: above it tax is kept back

    static WalletRules fromJson(const JsonObject &json);
    bool operator==(const WalletRules &) const = default;
};

struct Payout {
    QString id;
    qint64 tds = 0, net = 0;                 // kept back, and paid
    QString upi, status = QStringLiteral("requested");                       // or "paid", "rejected"
    std::optional<QString> utr = {};         // the bank's reference
    qint64 createdAt = 0;                    // milliseconds, as all times here

    static Payout fromJson(const JsonObject &json, qint64 now);
    bool operator==(const Payout &) const = default;
};

enum class WalletEntryKind { Earn, Payout, Refund, Reverse, Other };         // Refund: of the payment that earned it; Reverse: of a payout

struct WalletEntry {
    QString id;                              // "payout:" and the id of a payout
    WalletEntryKind kind = WalletEntryKind::Other;
    qint64 amount = 0;                       // below 0: taken away
    std::optional<QString> name = {}, note = {};
    qint64 at = 0, availableAt = 0;

    static WalletEntry fromJson(const JsonObject &json, qint64 now);
    bool onHold(qint64 now) const { return availableAt > now; }
    bool operator==(const WalletEntry &) const = default;
};

enum class ReferralStatus { Joined, Paid, Blocked };

struct Referral {
    std::optional<QString> name = {};
    ReferralStatus status = ReferralStatus::Joined;
    qint64 earned = 0, at = 0;

    static Referral fromJson(const JsonObject &json, qint64 now);
    bool operator==(const Referral &) const = default;
};

struct Referrer {
    QString code;
    std::optional<QString> name = {};
    bool operator==(const Referrer &) const = default;
};

struct Wallet {
    QString code;
    WalletRules rules;
    qint64 available = 0, held = 0, earned = 0, fyPaid = 0;                  // fyPaid: out, in this financial year
    std::optional<QString> upi = {}, pan = {};
    bool canWithdraw = false, canAddCode = false;
    std::optional<Payout> openPayout = {};
    std::optional<Referrer> referredBy = {};
    QList<WalletEntry> history = {};
    QList<Referral> referrals = {};
    QList<Payout> payouts = {};

    // Strict, but a bad record costs only itself. What has no time of its own gets `now`.
    static Wallet fromJson(const JsonObject &json, qint64 now);
    bool operator==(const Wallet &) const = default;
};

QString walletMoney(qint64 paise, bool isSigned = false);                    // "₹1,00,000", "-₹500", "+₹75.50"
QString walletDate(qint64 time, const QDate &today);                         // "5 Mar", "28 Dec 2025"

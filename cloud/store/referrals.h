#pragma once
// Owners who bring other owners to Tillora, and what that earns them; and the sales agents whose codes new owners may give, too.
#include "cloud/store/store.h"
#include "core/json/json.h"

struct Restaurant;
struct SalesAgent;

namespace cloud {

// The restaurant with which somebody came. Its id is the code that they share; who has none has no wallet.
std::optional<Restaurant> firstOwned(Tx &tx, const QString &personId);

JsonObject walletOf(Tx &tx, const QString &ownerId);                         // as the till reads it
// What has been so far: "history", "referrals" and "payouts", each the newest first. All amounts follow from them.
void storeWallet(Tx &tx, const QString &ownerId, const JsonObject &wallet);

void addAgent(Tx &tx, const QString &code, const SalesAgent &agent);

// Both refuse what may not be, and give what the call answers with.
JsonObject takeCode(Tx &tx, const QString &ownerId, const QString &code);
struct PayTo {
    QString upi;
    std::optional<QString> pan = {}, panName = {};
};
JsonObject askForPayout(Tx &tx, const QString &ownerId, const PayTo &to);

}

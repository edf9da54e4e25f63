#pragma once
// The signed-in account as it is stored on this device.
#include "core/db/lan_overlay.h"
#include "core/db/tx.h"
#include "core/errors/errors.h"
#include "features/account/account.h"

// Someone else signs in while changes of the last person wait to be sent, or carts to be billed. Ask before they are given up.
class UnsentChanges : public AppException {
public:
    UnsentChanges(qint64 count, const QStringList &handedOver);
    qint64 count;                // of changes
    QStringList handedOver;      // restaurants of which no sale and no cart is lost
};

std::optional<Account> storedAccount(Tx &tx);   // nothing when nobody has signed in
std::optional<OwnerUser> storedUser(Tx &tx);    // its person alone, without reading the restaurants

// Stores the server's account with the settings that still wait laid over it, and gives that. Another person's data is
// wiped first; throws UnsentChanges instead if any of it is nowhere else, unless it may be lost.
Account storeAccount(Tx &tx, const LanOverlay &settingsOverlay, Account account, bool mayLoseChanges);

// The person signs out. What is on this device alone waits for them, with their account; otherwise only what belongs to the device stays.
void leaveAccount(Tx &tx);

std::optional<QString> activeRestaurantId(Tx &tx);   // in which the person works on this device
void setActiveRestaurant(Tx &tx, const std::optional<QString> &id);

#pragma once
// Everybody who has an account, and the ways in which they sign in.
#include "cloud/store/store.h"
#include "features/account/account.h"

namespace cloud {

// The column that holds what a person signs in with.
enum class SignIn { Phone, Email, Google };

QString addPerson(Tx &tx, const OwnerUser &person);              // gives the new id
OwnerUser personById(Tx &tx, const QString &id);
std::vector<OwnerUser> everybody(Tx &tx);
std::optional<QString> personWith(Tx &tx, SignIn way, const QString &value);
QString personWithOrNew(Tx &tx, SignIn way, const QString &value);
void renamePerson(Tx &tx, const QString &id, const QString &fullName);

// Adds a way to sign in. Refuses one that belongs to somebody else, and a second one of a kind.
void linkSignIn(Tx &tx, const QString &personId, SignIn way, const QString &value);

// What the till knows of the signed-in person and their restaurants.
JsonObject accountOf(Tx &tx, const QString &personId);

}

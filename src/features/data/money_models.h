#pragma once
// Where the restaurant's money sits, and each movement of it between these places.
#include "core/by_id.h"
#include "core/json/json.h"
#include <vector>

enum class AccountKind { Cash, Credit, Card, Upi, Bank, Dc, Cc, Wallet, Other, Rider, Payables };
QString accountKindLabel(AccountKind kind);
QString accountKindCode(AccountKind kind);
std::optional<AccountKind> accountKindFromCode(const QString &code);

enum class TxnType { Open, MoneyIn, MoneyOut, Transfer, Sale, Refund, Expense, Reversal };
QString txnTypeLabel(TxnType type);
QString txnTypeCode(TxnType type);
std::optional<TxnType> txnTypeFromCode(const QString &code);

enum class MoneyEntryMode { MoneyIn, MoneyOut, Transfer };   // what a person can enter by hand
QString moneyEntryModeLabel(MoneyEntryMode mode);
enum class LedgerTone { Plain, Plus, Minus };                // how a movement is coloured

// Codes that are stored, with the names that people know, in the order in which they choose from them.
using CodeLabels = std::vector<std::pair<QString, QString>>;
const CodeLabels &upiApps();
const CodeLabels &walletApps();
const CodeLabels &cardNetworks();
std::optional<QString> labelOf(const CodeLabels &table, const QString &code);

struct MoneyAccount {
    QString id;
    AccountKind kind = AccountKind::Other;
    QString name = {};
    std::optional<QString> provider = {};   // one of upiApps or walletApps
    std::optional<QString> handle = {};     // the UPI id
    std::optional<QString> bank = {}, network = {}, lastFour = {};
    qint64 limit = 0;                       // of a credit card
    qint64 order = 0;                       // among the restaurant's own accounts
    bool archived = false;
    std::optional<QString> user = {};       // the rider who holds this cash
    qint64 balance = 0;                     // plus: money held
    qint64 entries = 0;                     // how many movements made it
    bool deleted = false;

    // Cash, credit, cards, and what is owed exist in each restaurant. Stored data never changes what they are.
    static bool isSystemId(const QString &id);
    bool isSystem() const { return isSystemId(id); }

    static MoneyAccount fromData(const QString &id, const JsonObject &data);   // throws JsonProblem
    JsonObject toData() const;              // what a person chose: without balance, entries and deleted
    static MoneyAccount fromRow(const QString &id, const JsonObject &row);     // throws JsonProblem
    JsonObject toRow() const;

    bool holdsMoney() const;                // and isn't owed by or to anyone
    QString subtitle() const;               // "UPI · Google Pay · asha@upi"
    bool operator==(const MoneyAccount &) const = default;
};

// To choose from: the system's own first, then the restaurant's in its order. Archived ones are there too.
QList<MoneyAccount> accountList(const ById<MoneyAccount> &accounts);
const MoneyAccount &creditAccount();        // on which customers owe
const MoneyAccount &supplierDuesAccount();  // on which suppliers are owed

struct MoneyLine {
    QString accountId;
    qint64 paise = 0;                       // plus: into the account

    static std::vector<MoneyLine> listFrom(const Json *value);   // of pairs [account id, paise]; passes over anything else
    JsonArray toJson() const;
    bool operator==(const MoneyLine &) const = default;
};

struct MoneyTxn {
    QString id;
    TxnType type = TxnType::MoneyIn;
    qint64 at = 0;                          // milliseconds
    std::vector<MoneyLine> lines = {};
    std::optional<QString> by = {};         // the name of who recorded it
    std::optional<QString> ref = {};        // the bill, or the entry that this one undoes
    std::optional<QString> reversedBy = {}; // the entry that undid this one
    std::optional<QString> note = {}, category = {}, customer = {}, supplierId = {};
    bool pending = false;                   // made here and not yet with the server

    static std::optional<MoneyTxn> fromJson(const JsonObject &json);   // nothing for an unknown type; throws JsonProblem
    qint64 amountFor(const QString &accountId) const;
    bool canReverse() const;
    std::optional<QString> peerOf(const QString &accountId) const;     // the other side of a transfer
    bool operator==(const MoneyTxn &) const = default;
};

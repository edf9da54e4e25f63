/*
 * Keeps customers and suppliers and books what they owe or are owed. Records go through save to
 * queueMoney; money goes through recordTxn, with one line on "credit", "pay" or "tds" and mostly a
 * second on the account that paid or received. "credit" rises when a customer owes more, while
 * "pay" falls when more is owed to a supplier. Swapping a sign therefore turns a debt around.
 */
#include "features/money/party_commands.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/money/money_commands.h"

namespace {

// For commands whose name already gives the direction: a negative amount would reverse it.
void needAmount(qint64 paise)
{
    if (paise < 1)
        throw ValidationException(QStringLiteral("Enter an amount above 0."));
}

// For corrections, where the sign gives the direction and only 0 is meaningless.
void needChange(qint64 paise)
{
    if (paise == 0)
        throw ValidationException(QStringLiteral("Enter an amount."));
}

// Shared by customers and suppliers. The opening balance is sent only while no document is stored
// under this id; later saves send the stored data as "was" instead.
template <class Party>
void save(Tx &tx, const QString &restaurantId, const Party &party, qint64 opening)
{
    const char *kind = RecordKind<Party>::name;   // which is also what the operation calls it
    JsonObject operation{{"op", kind}, {kind, jsonText(party.id)}, {"data", party.toData()}};
    if (!getDoc(tx, restaurantId, kind, party.id))
        putWhole(operation, "open", opening);
    else if (const auto stored = recordWith<Party>(tx, restaurantId, party.id))
        operation["was"] = stored->toData();         // others may change something else of it before this is sent
    queueMoney(tx, restaurantId, {std::move(operation)});
}

}

void saveCustomer(Tx &tx, const QString &restaurantId, const Customer &customer, qint64 opening)
{
    save(tx, restaurantId, customer, opening);
}

AddedCustomer addCustomer(Tx &tx, const QString &restaurantId, Customer customer, bool maybeShared, qint64 opening)
{
    const ById<Customer> known = allRecords<Customer>(tx, restaurantId);
    // Numbers are compared by phoneDigits, so two ways of writing one number can match. Deleted
    // customers don't count.
    const auto hasNumber = [key = phoneDigits(customer.phone.value_or(QString()))](const Customer &other) { return !other.deleted && other.phone && phoneDigits(*other.phone) == key; };
    // With maybeShared the search is skipped, and a second customer with the same number can be
    // added.
    if (customer.phone && !maybeShared) {
        // Searched from the end, so of several matches the last in the list is returned, unchanged
        // and with isNew false. The other details passed in are then dropped.
        const auto last = std::find_if(known.all().rbegin(), known.all().rend(), hasNumber);
        if (last != known.all().rend())
            return {.customer = *last};
    }
    customer.id = ShortIds::createUnused([&](const QString &id) { return known.contains(id); });
    saveCustomer(tx, restaurantId, customer, opening);
    // Reads the customer back in the same transaction. This relies on saveCustomer having stored
    // the record by now, as the result is used without a test.
    return {.customer = *recordWith<Customer>(tx, restaurantId, customer.id), .isNew = true};
}

// For changes that need an existing customer: one that is missing is refused just like a deleted
// one.
Customer storedCustomer(Tx &tx, const QString &restaurantId, const QString &customerId)
{
    const auto stored = recordWith<Customer>(tx, restaurantId, customerId);
    if (!stored || stored->deleted)
        throw ValidationException(QStringLiteral("This customer was deleted."));
    return *stored;
}

Customer editCustomer(Tx &tx, const QString &restaurantId, const QString &customerId, const Customer &before, const Customer &after)
{
    // The edit is laid over the stored customer, so changes made elsewhere since the form was
    // opened stay. The merged customer is returned even when nothing was saved.
    const Customer stored = storedCustomer(tx, restaurantId, customerId), changed = withChanges(stored, before, after);
    if (changed != stored)
        saveCustomer(tx, restaurantId, changed);
    return changed;
}

void placeCustomer(Tx &tx, const QString &restaurantId, const QString &customerId, const LatLng &place, const QString &address)
{
    Customer customer = storedCustomer(tx, restaurantId, customerId);
    customer.location = place;
    customer.mapsLink.reset();                   // it may lead to where they were before
    // An address that is already there wins; the new one only fills a blank, cut to 240
    // characters.
    if (customer.address.value_or(QString()).trimmed().isEmpty() && !address.trimmed().isEmpty())
        customer.address = address.trimmed().left(240);
    saveCustomer(tx, restaurantId, customer);
}

void deleteCustomer(Tx &tx, const QString &restaurantId, const QString &customerId)
{
    const auto stored = recordWith<Customer>(tx, restaurantId, customerId);
    // A customer that isn't stored here can't be checked, so the deletion is queued.
    if (stored && stored->entries > 0)
        throw ValidationException(stored->name + " has entries, so they can only be archived.");
    queueMoney(tx, restaurantId, {{{"op", "cusd"}, {"cus", jsonText(customerId)}}});
}

void collectFromCustomer(Tx &tx, const QString &restaurantId, const QString &customerId, const QString &accountId, qint64 paise, const QString &note)
{
    needAmount(paise);
    // Collecting 500 lowers what the customer owes by 500 and raises the account by as much.
    recordTxn(tx, restaurantId, TxnType::Transfer, {{"credit", -paise}, {accountId, paise}}, {.note = note, .customerId = customerId});
}

void refundToCustomer(Tx &tx, const QString &restaurantId, const QString &customerId, const QString &accountId, qint64 paise, const QString &note)
{
    needAmount(paise);
    // The mirror of collecting: the account falls and "credit" rises.
    recordTxn(tx, restaurantId, TxnType::Transfer, {{accountId, -paise}, {"credit", paise}}, {.note = note, .customerId = customerId});
}

void adjustCustomer(Tx &tx, const QString &restaurantId, const QString &customerId, qint64 paise, const QString &note)
{
    needChange(paise);
    // Above 0 the customer owes more, below 0 less. No other account moves, so there is only one
    // line.
    recordTxn(tx, restaurantId, paise > 0 ? TxnType::MoneyIn : TxnType::MoneyOut, {{"credit", paise}}, {.note = note, .customerId = customerId});
}

void saveSupplier(Tx &tx, const QString &restaurantId, const Supplier &supplier, qint64 opening)
{
    save(tx, restaurantId, supplier, opening);
}

void ensureSupplier(Tx &tx, const QString &restaurantId, const Supplier &supplier)
{
    // A supplier that is already stored is left as it is, not overwritten with the one passed in.
    if (!getDoc(tx, restaurantId, RecordKind<Supplier>::name, supplier.id))
        saveSupplier(tx, restaurantId, supplier);
}

void deleteSupplier(Tx &tx, const QString &restaurantId, const QString &supplierId)
{
    queueMoney(tx, restaurantId, {{{"op", "supd"}, {"sup", jsonText(supplierId)}}});
}

void paySupplier(Tx &tx, const QString &restaurantId, const QString &supplierId, const QString &accountId, qint64 paise,
                 const std::optional<QString> &billId, const QString &note, const std::optional<QString> &id)
{
    needAmount(paise);
    // With 1000 owed, "pay" stands at -1000 for this supplier; paying 400 brings it to -600. The
    // id lets a caller repeat the payment under the same name.
    recordTxn(tx, restaurantId, TxnType::Transfer, {{accountId, -paise}, {"pay", paise}},
              {.note = note, .supplierId = supplierId, .ref = billId, .id = id});
}

void refundFromSupplier(Tx &tx, const QString &restaurantId, const QString &supplierId, const QString &accountId, qint64 paise, const QString &note)
{
    needAmount(paise);
    recordTxn(tx, restaurantId, TxnType::Transfer, {{"pay", -paise}, {accountId, paise}}, {.note = note, .supplierId = supplierId});
}

void adjustSupplier(Tx &tx, const QString &restaurantId, const QString &supplierId, qint64 paise, const QString &note,
                    const std::optional<QString> &billId)
{
    needChange(paise);
    // The sign flips here: an adjustment of 200 means 200 more owed, so "pay" gets -200 and the
    // type is MoneyOut.
    recordTxn(tx, restaurantId, paise > 0 ? TxnType::MoneyOut : TxnType::MoneyIn, {{"pay", -paise}},
              {.note = note, .supplierId = supplierId, .ref = billId});
}

void holdTds(Tx &tx, const QString &restaurantId, const QString &supplierId, qint64 paise, const std::optional<QString> &billId, const QString &note)
{
    if (paise < 1)
        throw ValidationException(QStringLiteral("Enter a TDS amount above 0."));
    // Tax held back counts as paid to the supplier but is still owed. Of a bill of 1000 with 100
    // held, "pay" goes from -1000 to -900 and "tds" to -100; paying the supplier 900 then settles
    // the bill.
    recordTxn(tx, restaurantId, TxnType::Transfer, {{"tds", -paise}, {"pay", paise}}, {.note = note, .supplierId = supplierId, .ref = billId});
}

void depositTds(Tx &tx, const QString &restaurantId, const QString &accountId, qint64 paise, const QString &note)
{
    needAmount(paise);
    // Moves the held tax out of the account: depositing those 100 brings "tds" from -100 back to
    // 0. No supplier is named, since "pay" isn't touched.
    transfer(tx, restaurantId, accountId, "tds", paise, note);
}

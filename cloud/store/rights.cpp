#include "cloud/store/rights.h"
#include "cloud/store/sites.h"
#include "core/errors/errors.h"
#include "features/account/document_kinds.h"
#include "features/data/money_effects.h"
#include "features/data/stock_move.h"
#include "features/purchases/purchase.h"
#include "features/purchases/suppliers.h"
#include <map>

namespace cloud {

namespace {

// By kind and operation; an empty operation is for all others. Other changes of bills and boards need the rights of their documents.
const std::map<std::pair<QString, QString>, QStringList> table{
    {{"menu", ""}, {"menu", "stock.admin"}},
    {{"stock", ""}, {"stock", "stock.admin"}},
    {{"stock", "item"}, {"stock.admin"}},
    {{"stock", "del"}, {"stock.admin"}},
    {{"stock", "count"}, {"stock.admin"}},
    {{"money", ""}, {"accounts", "collect", "stock", "stock.admin", "expenses", "day"}},
    {{"money", "acc"}, {"accounts.admin", "settings"}},
    {{"money", "del"}, {"accounts.admin"}},
    {{"money", "rev"}, {"accounts"}},
    {{"money", "exp"}, {"expenses"}},
    {{"money", "expe"}, {"expenses"}},
    {{"money", "expx"}, {"expenses"}},
    {{"money", "cus"}, {"customers", "bill"}},
    {{"money", "cusd"}, {"customers"}},
    {{"money", "sup"}, {"stock", "stock.admin"}},
    {{"money", "supd"}, {"stock", "stock.admin"}},
    {{DocKind::tableOrder, "st"}, {"kds", "bill"}},
    {{DocKind::tableOrder, "kp"}, {"kds", "bill"}},          // the kitchen prints its KOTs itself
    {{DocKind::delivery, "step"}, {"bill", "deliver"}},
    {{DocKind::delivery, "pay"}, {"bill", "deliver"}},
};

// One of them is enough.
QStringList rightsFor(const QString &kind, const QString &op)
{
    for (const QString &operation : {op, QString()})
        if (const auto found = table.find({kind, operation}); found != table.end())
            return found->second;
    const DocumentKind *document = documentKind(kind);
    return document ? QStringList(document->rights.begin(), document->rights.end()) : QStringList();
}

// Of a bill's own money, not of any entry that names a bill.
bool isSale(const JsonObject &change)
{
    const auto type = txnTypeFromCode(textAt(change, "t").value_or(QString()));
    return type == TxnType::Sale || type == TxnType::Refund;
}

// What a bill uses, and gives back.
bool isUseOfBill(const JsonObject &change)
{
    const auto type = moveTypeFromCode(textAt(change, "t").value_or(QString()));
    return type == MoveType::Sale || type == MoveType::Voided;
}

// Money went from one place to another, and none came from nowhere.
bool isTransfer(const JsonObject &change, const std::vector<MoneyLine> &lines)
{
    qint64 sum = 0;
    for (const MoneyLine &line : lines)
        sum += line.paise;
    return textAt(change, "t") == txnTypeCode(TxnType::Transfer) && sum == 0;
}

// What they owed is in one of the restaurant's accounts now.
bool isPayment(const JsonObject &change, const std::vector<MoneyLine> &lines)
{
    return isTransfer(change, lines) && sumOn("credit", lines) < 0 && !hasLineOn("pay", lines) && !hasLineOn("tds", lines);
}

bool paysSupplier(const JsonObject &change)
{
    const std::vector<MoneyLine> lines = MoneyLine::listFrom(memberOf(change, "l"));
    return textAt(change, "op") == u"txn" && isTransfer(change, lines) && sumOn("pay", lines) > 0 && !hasLineOn("tds", lines);
}

// Whoever pays a supplier's bill marks that on it. Whoever corrects or cancels the expense that it is has its purchase follow. Neither
// changes anything else of it.
bool isAboutItsMoney(const Restaurant &sender, const JsonObject &change)
{
    const JsonObject *was = objectAt(change, "was");
    if (!was || (!sender.canRecordExpenses() && !sender.canSeeAccounts()))
        return false;
    Purchase before = Purchase::fromData({}, *was);
    const Purchase after = Purchase::fromData({}, groupAt(change, "data"));
    if (!before.isReceived())
        return false;
    before.paidAgainst = after.paidAgainst;
    before.paidAt = after.paidAt;
    before.byName = after.byName;
    if (sender.canRecordExpenses()) {
        before.amount = after.amount;
        before.paidFrom = after.paidFrom;
        before.unpaidAgain = after.unpaidAgain;
        if (after.status == PurchaseStatus::Cancelled)
            before.status = after.status;
    }
    return before == after;
}

// A supplier of the restaurant's settings is stored as a record once something is paid to them.
bool isFromSettings(const Restaurant &sender, const JsonObject &change)
{
    const auto known = supplierWith({}, sender, textAt(change, "sup"));
    return known && (sender.canRecordExpenses() || sender.canSeeAccounts()) && !change.contains("open") && groupAt(change, "data") == known->toData();
}

// What else it takes to change what customers owe. Empty when nothing changes, or when a bill must explain it: that is seen as the entry
// is taken.
QStringList rightsForDues(const JsonObject &change)
{
    const QStringList giving{"accounts"};    // they owe less, or get money back, though they paid nothing
    if (textAt(change, "op") != u"txn") {    // an opening balance, or an expense that a customer would pay
        const bool isOnCredit = withMoneyEffects(change).contains("fxc") || textAt(change, "ac") == creditAccount().id;
        return isOnCredit ? giving : QStringList();
    }
    const std::vector<MoneyLine> lines = MoneyLine::listFrom(memberOf(change, "l"));
    if (!hasLineOn("credit", lines) || (isSale(change) && textAt(change, "ref")) || isBesideBill(change))
        return {};
    return isPayment(change, lines) ? QStringList{"collect", "accounts"} : giving;
}

// The same for what is owed to suppliers, and for the tax that was held back from them: to pay it or take it off is one thing, to let it
// grow or get money back another.
QStringList rightsForSuppliers(const JsonObject &change)
{
    if (wholeAt(change, "open").value_or(0) != 0 && textAt(change, "op") == u"sup")
        return {"accounts"};
    const std::vector<MoneyLine> lines = textAt(change, "op") == u"txn" ? MoneyLine::listFrom(memberOf(change, "l")) : std::vector<MoneyLine>();
    if (!hasLineOn("pay", lines))
        return hasLineOn("tds", lines) ? QStringList{"accounts"} : QStringList();
    return {sumOn("pay", lines) > 0 ? "expenses" : "accounts"};
}

}

bool isBesideBill(const JsonObject &entry)
{
    const std::vector<MoneyLine> lines = MoneyLine::listFrom(memberOf(entry, "l"));
    return isTransfer(entry, lines) && textAt(entry, "ref") && sumOn("credit", lines) <= 0 && !hasLineOn("pay", lines) && !hasLineOn("tds", lines);
}

void needRightFor(const Restaurant &sender, const QString &kind, const JsonObject &change, bool isOfDelivery, bool isDoorPay)
{
    const QString op = textAt(change, "op").value_or(QString());
    const bool isCost = isOfDelivery && (sender.canMoveStock() || sender.canManageStock()) && (op == u"exp" || paysSupplier(change));
    const bool isBooking = (kind == u"stock" && op == u"move" && isUseOfBill(change)) || (kind == u"money" && op == u"txn" && (isSale(change) || isBesideBill(change)));
    const bool isOfSale = isBooking && textAt(change, "ref") && (sender.canBill() || isDoorPay);
    const bool isPayment = (kind == DocKind::purchase && op == u"put" && isAboutItsMoney(sender, change)) || (kind == u"money" && op == u"sup" && isFromSettings(sender, change));
    const bool isCode = kind == DocKind::floorPlan && sender.canManageSite() && asksOnlyForCodes(groupAt(change, "patch"));
    const auto has = [&sender](const QString &right) { return sender.can(right); };
    const auto lacks = [&has](const QStringList &rights) { return !rights.isEmpty() && std::ranges::none_of(rights, has); };
    if ((kind == u"money" && (lacks(rightsForDues(change)) || (!isCost && lacks(rightsForSuppliers(change)))))
        || (!isOfSale && !isCost && !isPayment && !isCode && lacks(rightsFor(kind, op))))
        throw ApiException(403, "not-allowed", "You do not have permission for this change. Ask the owner.");
}

}

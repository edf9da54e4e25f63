/*
 * Holds the rules of taking a payment: which accounts are offered, what notes and QR codes
 * accompany them, and how the answer becomes payments and a tip. Amounts typed in a split include
 * the tip, while a PaymentResult is meant to hold payments without it; takeTipOut makes that step
 * for payTipProblem, paymentResultOf and tipFromPayment alike. The account id in credit stands for
 * the customer's own balance and can't carry a tip there.
 */
#include "features/billing/payment.h"
#include "core/money/money.h"
#include "features/billing/bill_content.h"
#include "features/billing/upi.h"
#include "features/account/restaurant_profile.h"
#include <algorithm>
#include <set>

namespace {

const QString credit = QStringLiteral("credit");

bool isPayable(const MoneyAccount &account)
{
    const bool takesPayments = account.kind != AccountKind::Credit && account.kind != AccountKind::Dc && account.kind != AccountKind::Cc
                               && account.kind != AccountKind::Rider;
    return takesPayments && !account.archived && !account.deleted;
}

std::optional<QString> upiIdOf(const MoneyAccount &account)
{
    const QString id = account.handle.value_or(QString()).trimmed();
    return account.kind == AccountKind::Upi && !account.archived && !account.deleted && isValidUpiId(id) ? std::optional(id) : std::nullopt;
}

}

QList<MoneyAccount> payableAccounts(const ById<MoneyAccount> &accounts, const Payments &paid)
{
    QList<MoneyAccount> list = accountList(accounts);
    // An account that can't take payments now, such as an archived one, stays in the list if the
    // bill has money on it, so that a correction can still show it. The credit account gets no
    // such exception.
    list.removeIf([&paid](const MoneyAccount &account) { return !isPayable(account) && (account.id == credit || amountOn(account.id, paid) == 0); });
    return list;
}

QString payAccountLabel(const MoneyAccount &account, const std::optional<Customer> &customer, const QString &symbol)
{
    if (account.id != credit)
        return account.name;
    if (customer && customer->advance() > 0)
        return QStringLiteral("Wallet · ") + formatPaise(customer->advance(), symbol);
    return QStringLiteral("Udhar · ") + (customer ? customer->name : QString());
}

QList<qint64> quickCashNotes(qint64 due)
{
    // Rounds up to whole multiples of 100, 500 and 2000 rupees. The set sorts them and drops
    // duplicates: 45000 paise give 50000 twice and 200000, so two amounts are left. The exact due
    // is erased, as it needs no change.
    std::set<qint64> amounts;
    for (const qint64 note : {10'000, 50'000, 200'000})
        amounts.insert((due + note - 1) / note * note);
    amounts.erase(due);
    return {amounts.begin(), amounts.end()};
}

std::optional<QString> upiIdFor(const Restaurant &restaurant, const ById<MoneyAccount> &accounts)
{
    const MoneyAccount *account = accounts.find(RestaurantProfile::of(restaurant).upiAccount.value_or(QString()));
    return account ? upiIdOf(*account) : std::nullopt;
}

bool cartQrAllowed(const Restaurant &restaurant)
{
    return restaurant.currencyCode() == QLatin1String("INR");
}

std::optional<QString> payUpiId(const QList<MoneyAccount> &accounts, const QString &accountId, const std::optional<QString> &payee, qint64 due)
{
    // The account must be among those offered, so the QR code belongs to the one that was picked.
    const auto account = std::ranges::find(accounts, accountId, &MoneyAccount::id);
    return payee && due > 0 && account != accounts.end() ? upiIdOf(*account) : std::nullopt;
}

std::optional<CreditNote> creditNoteFor(const std::optional<Customer> &customer, qint64 amount, const QString &symbol)
{
    if (!customer || amount == 0)
        return std::nullopt;
    const auto money = [&symbol](qint64 paise) { return formatPaise(paise, symbol); };
    // A positive balance is debt and a negative one an advance. With a balance of -20000, an
    // amount of 50000 leaves 30000 owed.
    const qint64 fromAdvance = std::min(customer->advance(), amount), owes = amount + customer->balance;
    // A limit of 0 means that there is none.
    const bool overLimit = customer->creditLimit > 0 && owes > customer->creditLimit;
    QStringList parts;
    if (fromAdvance > 0)
        parts << money(fromAdvance) + " from their advance";
    parts << (owes > 0 ? customer->name + " will owe " + money(owes) : money(-owes) + " advance left");
    if (overLimit)
        parts << "over the " + money(customer->creditLimit) + " limit";
    return CreditNote{.text = parts.join(QStringLiteral(" · ")) + '.', .overLimit = overLimit};
}

std::optional<QString> payTipProblem(const QString &accountId, qint64 due, const std::optional<Payments> &parts, qint64 tip)
{
    if (tip <= 0)
        return std::nullopt;
    if (!parts && accountId == credit)
        return QStringLiteral("A tip cannot go on Udhar. Take it in cash or UPI, or remove it.");
    // A split is judged once its parts add up to the due amount; until then it is still being
    // typed, and a warning would come too early.
    if (parts && !parts->isEmpty() && sumOf(*parts) == due && !takeTipOut(*parts, tip))
        return QStringLiteral("The tip must come from one method other than Udhar.");
    return std::nullopt;
}

PaymentResult paymentResultOf(const QString &accountId, std::optional<qint64> cashReceived, const std::optional<Payments> &split, qint64 total,
                              std::optional<qint64> tip)
{
    const bool hasTip = tip.value_or(0) > 0;
    PaymentResult result{.tip = tip};
    if (split) {
        result.payments = nonZero(*split);
        // Taken out after the zero parts are gone, so the tip's account is one that really
        // received money.
        if (const auto taken = hasTip ? takeTipOut(result.payments, *tip) : std::nullopt) {
            result.payments = taken->payments;
            result.tipAccount = taken->account;
        }
        return result;
    }
    if (total != 0)
        result.payments = {{accountId, total}};
    // An empty optional compares less than any number, so payments without cash skip this. With a
    // total of 45000 and a tip of 5000, 50000 is exact and not kept, while 100000 is.
    if (cashReceived > total + tip.value_or(0))
        result.cashReceived = cashReceived;
    if (hasTip)
        result.tipAccount = accountId;
    return result;
}

std::optional<BillTip> tipFromPayment(const PaymentResult &result, const std::optional<BillTip> &before, const std::vector<Actor> &staff,
                                      const Payments &paid)
{
    // A tip that was given, even 0, replaces the old one. It is shared among the people of the
    // earlier tip, or the staff if there was none.
    if (result.tip) {
        std::vector<Actor> known;
        for (const BillTip::Share &share : before ? before->split : std::vector<BillTip::Share>())
            known.push_back({share.id, share.name});
        return billTip(*result.tip, before ? known : staff, result.tipAccount);
    }
    // Asking for a tip of 0 takes nothing out and serves just to find the largest part that is not
    // credit.
    const auto main = takeTipOut(result.payments, 0);   // it came with the largest part; on credit there is none
    if (!before || (!before->account && !main))
        return std::nullopt;
    const auto isGone = [&](const QString &account) { return amountOn(account, paid) != 0 && amountOn(account, result.payments) == 0; };
    const bool isMoved = main && amountOn(main->account, result.payments) > amountOn(main->account, paid);   // and not given back
    // The tip moves when its old account is emptied and the main one received more: 50000 from
    // cash to UPI takes it along. If cash is given back and UPI stays at 200, it stays where it
    // was. The check above makes sure that main is set when the tip has no account.
    return !before->account || (isMoved && isGone(*before->account)) ? before->withAccount(main->account) : *before;
}

std::optional<TipTaken> takeTipOut(Payments payments, qint64 tip)
{
    // Marks with -1 the parts that can't hold the whole tip, as it is not spread over several.
    // From cash 30000 and UPI 20000, a tip of 5000 leaves cash 25000. Of equal parts the first is
    // taken.
    const auto amountFor = [tip](const Payment &payment) { return payment.account != credit && payment.amount >= tip ? payment.amount : -1; };
    const auto largest = std::ranges::max_element(payments, {}, amountFor);
    if (largest == payments.end() || amountFor(*largest) < 0)
        return std::nullopt;
    // Copied before the erase, which would leave the iterator invalid.
    const QString account = largest->account;
    largest->amount -= tip;
    if (largest->amount == 0)
        payments.erase(largest);
    return TipTaken{account, payments};
}

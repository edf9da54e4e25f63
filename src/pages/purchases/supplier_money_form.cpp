/*
 * Works out what a form about one supplier's money shows and records, in four modes: payment,
 * debit note, added dues and money back. The supplier, dues and bill are copies fixed at
 * construction, so the texts and sums change just with what is typed. The typed amount is what
 * comes off the dues; tax held back is a part of it, and the difference is what is really paid. A
 * positive balance is owed to the supplier, a negative one is an advance with them. store() hands
 * amount and tax on separately.
 */
#include "pages/purchases/supplier_money_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/purchases/purchase_texts.h"
#include "pages/dialogs/links.h"
#include <QUrl>

using enum SupplierMoneyMode;

// What people call a bill: its number, else its day.
static QString nameOf(const Purchase &bill)
{
    // A missing number and an empty one are treated alike.
    const QString number = bill.billNo.value_or(QString());
    return number.isEmpty() ? shortDate(bill.arrivedAt()) : number;
}

// The amount that the form begins with.
static QString startOf(SupplierMoneyMode mode, const Supplier &supplier, const SupplierDues &dues, const std::optional<Purchase> &bill)
{
    // A payment starts with what is left on its bill, or with the whole balance if there is no
    // bill. A refund turns the sign: a balance of -50000 paise starts at 50000. Zero or less
    // leaves the field empty.
    const qint64 start = mode == Pay ? (bill ? dues.leftOn(bill->key) : supplier.balance) : mode == Refund ? -supplier.balance : 0;
    return start > 0 ? paiseText(start) : QString();
}

SupplierMoneyForm::SupplierMoneyForm(const Restaurant &restaurant, const Supplier &supplier, SupplierMoneyMode mode, const SupplierDues &dues, const std::optional<Purchase> &bill)
    : PartyMoneyForm(restaurant, startOf(mode, supplier, dues, bill)), m_supplier(supplier), m_mode(mode), m_dues(dues), m_bill(bill)
{
    // The base already holds the starting amount here, so the first tax suggestion fits it.
    suggestTds();
}

QString SupplierMoneyForm::money(qint64 paise) const
{
    return formatPaise(paise, currencySymbol(m_restaurant.currencyCode()));
}

QString SupplierMoneyForm::title() const
{
    const QString bill = m_bill ? QStringLiteral(" · bill ") + nameOf(*m_bill) : QString();
    switch (m_mode) {
    case Pay:       return "Pay " + m_supplier.name + bill;
    case DebitNote: return QStringLiteral("Debit note · ") + m_supplier.name + bill;
    case AddDues:   return "Add to what you owe " + m_supplier.name;
    case Refund:    return "Money back from " + m_supplier.name;
    }
    // Each mode returns above. A mode added without a case would run into undefined behaviour
    // here, and likewise in intro() and saveLabel().
    Q_UNREACHABLE();
}

QString SupplierMoneyForm::intro() const
{
    switch (m_mode) {
    case Pay:       return m_supplier.balance < 1 ? QStringLiteral("Nothing is owed: this is kept as an advance.")
                                                  : "You owe " + money(m_supplier.balance) + ". More than that is kept as an advance with them.";
    case DebitNote: return QStringLiteral("Goods sent back, short or damaged, or a discount: takes it off what you owe. No money moves.");
    case AddDues:   return QStringLiteral("No money moves. For a charge not on a bill, or dues from before.");
    case Refund:    return "Advance with them: " + money(std::max(0LL, -m_supplier.balance)) + '.';
    }
    Q_UNREACHABLE();
}

QString SupplierMoneyForm::saveLabel() const
{
    switch (m_mode) {
    case Pay:       return QStringLiteral("Record payment");
    case DebitNote: return QStringLiteral("Save debit note");
    case AddDues:   return QStringLiteral("Add to dues");
    case Refund:    return QStringLiteral("Record money back");
    }
    Q_UNREACHABLE();
}

qint64 SupplierMoneyForm::amountTyped() const
{
    // Text that can't be read and negative amounts count as 0, so the sums below can rely on a
    // value of 0 or more.
    return std::max(0LL, parsePaise(m_amount).value_or(0));
}

qint64 SupplierMoneyForm::tdsTyped() const
{
    return holdsTds() ? parsePaise(m_tds).value_or(0) : 0;
}

void SupplierMoneyForm::suggestTds()
{
    const qint64 tds = holdsTds() ? tdsOnPayment(amountTyped(), m_supplier.tdsRate, m_bill ? &*m_bill : nullptr) : 0;
    m_tds = tds > 0 ? paiseText(tds) : QString();
}

void SupplierMoneyForm::setAmount(const QString &text)
{
    // The new amount must be in place first, because suggestTds() works from it. A tax that the
    // user typed is not replaced.
    PartyMoneyForm::setAmount(text);
    if (m_isTdsTyped)
        return;
    suggestTds();
    emit changed();
}

void SupplierMoneyForm::setTds(const QString &text)
{
    m_tds = text;
    // Set even when the field is emptied, so a cleared tax stays cleared when the amount changes.
    // It also makes the form count as unsaved.
    m_isTdsTyped = true;
    m_error.clear();
    emit changed();
}

QString SupplierMoneyForm::youPay() const
{
    // With 1000000 paise settled and 10000 held back, 990000 are paid.
    return money(std::max(0LL, amountTyped() - tdsTyped()));
}

QString SupplierMoneyForm::accountLabel() const
{
    return m_mode == Pay ? QStringLiteral("Paid from") : m_mode == Refund ? QStringLiteral("Received in") : QString();
}

QList<MoneyAccount> SupplierMoneyForm::offered(const ById<MoneyAccount> &accounts) const
{
    return supplierPayingAccounts(accounts);
}

QString SupplierMoneyForm::upi() const
{
    // Empty too when the tax takes up the whole amount, since nothing would be left to send.
    return m_mode == Pay && amountTyped() > tdsTyped() ? m_supplier.upi.value_or(QString()) : QString();
}

void SupplierMoneyForm::openUpi()
{
    const auto encoded = [](const QString &text) { return QUrl::toPercentEncoding(text); };
    // Address and name are encoded one by one, so that an "&" in a name can't begin a new
    // parameter. The amount is the one after tax, as in youPay().
    openOrSay(this, QUrl::fromEncoded("upi://pay?pa=" + encoded(upi()) + "&pn=" + encoded(m_supplier.name) + "&am=" + paiseText(amountTyped() - tdsTyped()).toLatin1() + "&cu=INR"));
}

QString SupplierMoneyForm::clears() const
{
    // A payment for one bill names it in the title already. Otherwise the full amount is spread
    // over the open bills, tax included, because that is what comes off the dues.
    if (m_mode != Pay || m_bill)
        return {};
    QStringList bills;
    for (const OpenBill &settled : allocatePayment(m_dues, amountTyped()))
        bills << nameOf(settled.bill) + " (" + money(settled.left) + ')';
    return bills.isEmpty() ? QString() : "Clears " + bills.join(QStringLiteral(", "));
}

qint64 SupplierMoneyForm::balanceAfter() const
{
    const qint64 amount = amountTyped();
    // Payments and debit notes lower the balance, added dues and refunds raise it. With a balance
    // of -50000 and 20000 coming back, -30000 remains, an advance of 30000 paise.
    return m_supplier.balance - (m_mode == Pay || m_mode == DebitNote ? amount : -amount);
}

QString SupplierMoneyForm::after() const
{
    if (amountTyped() == 0)
        return {};
    // Below zero this is the whole sentence. From zero up it is only the beginning, and
    // afterAmount() supplies the sum that follows.
    return balanceAfter() < 0 ? "After this they hold " + money(-balanceAfter()) + " of yours" : QStringLiteral("After this you owe");
}

QString SupplierMoneyForm::afterAmount() const
{
    return amountTyped() > 0 && balanceAfter() >= 0 ? money(balanceAfter()) : QString();
}

Task<> SupplierMoneyForm::store()
{
    const Buyer buyer{.restaurant = m_restaurant, .actor = providers().get<SessionController>()->actor()};
    // The amount goes in whole, with the tax beside it and not taken off. A bill is passed by its
    // key.
    const SupplierMoney money{.supplier = m_supplier, .mode = m_mode, .amount = amountTyped(), .tds = tdsTyped(), .accountId = m_accountId,
                              .billKey = m_bill ? std::optional(m_bill->key) : std::nullopt, .note = m_note};
    co_await changePurchases(providers(), m_restaurant.id, recordSupplierMoney, buyer, money);
}

QString SupplierMoneyForm::done() const
{
    // The mode's value is the index, so these texts must keep the order of SupplierMoneyMode and
    // grow with it.
    static constexpr const char *said[] = {"Payment recorded", "Debit note recorded", "Added to dues", "Money back recorded"};
    return QLatin1String(said[int(m_mode)]);
}

TILLORA_QML_TYPE("Tillora.Pages", SupplierMoneyForm)
#include "moc_supplier_money_form.cpp"

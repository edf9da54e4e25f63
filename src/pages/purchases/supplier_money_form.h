#pragma once
// Money of one supplier: a payment with the tax that is held back from it, a debit note, more dues, or an advance that comes back.
#include "features/purchases/supplier_money.h"
#include "pages/widgets/party_money_form.h"

class SupplierMoneyForm : public PartyMoneyForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made for a supplier.")
    Q_PROPERTY(QString amountLabel READ amountLabel CONSTANT FINAL)
    Q_PROPERTY(QString amountHelp READ amountHelp CONSTANT FINAL)
    Q_PROPERTY(QString tdsLabel READ tdsLabel CONSTANT FINAL)                // empty: none is held back from them
    Q_PROPERTY(QString tdsHelp READ tdsHelp CONSTANT FINAL)
    Q_PROPERTY(QString tds MEMBER m_tds WRITE setTds NOTIFY changed FINAL)
    Q_PROPERTY(QString youPay READ youPay NOTIFY changed FINAL)              // without that tax
    Q_PROPERTY(QString upi READ upi NOTIFY changed FINAL)                    // where it can be paid by an app of this device; empty: it can't
    Q_PROPERTY(QString noteHint READ noteHint CONSTANT FINAL)
    Q_PROPERTY(QString clears READ clears NOTIFY changed FINAL)              // "Clears MW/987 (₹6020)"
    Q_PROPERTY(QString after READ after NOTIFY changed FINAL)                // "After this you owe"; empty while nothing is typed
    Q_PROPERTY(QString afterAmount READ afterAmount NOTIFY changed FINAL)
public:
    SupplierMoneyForm(const Restaurant &restaurant, const Supplier &supplier, SupplierMoneyMode mode, const SupplierDues &dues, const std::optional<Purchase> &bill = {});
    QString title() const override;
    QString intro() const override;
    QString saveLabel() const override;
    QString accountLabel() const override;
    void setAmount(const QString &text) override;
    bool isUnsaved() const override { return PartyMoneyForm::isUnsaved() || m_isTdsTyped; }
    QString amountLabel() const { return holdsTds() ? QStringLiteral("Amount settled") : QStringLiteral("Amount"); }
    QString amountHelp() const { return holdsTds() ? QStringLiteral("What comes off what you owe, TDS included") : QString(); }
    QString tdsLabel() const { return holdsTds() ? "TDS held back (" + tdsRateText(m_supplier.tdsRate) + ')' : QString(); }
    QString tdsHelp() const { return m_bill && m_bill->tax > 0 ? QStringLiteral("On the value before GST, to the rupee") : QStringLiteral("To the rupee"); }
    void setTds(const QString &text);
    QString youPay() const;
    QString upi() const;
    QString noteHint() const { return m_mode == SupplierMoneyMode::DebitNote ? QStringLiteral("Returned 2 kg tomatoes") : QString(); }
    QString clears() const;
    QString after() const;
    QString afterAmount() const;
    Q_INVOKABLE void openUpi();

protected:
    QList<MoneyAccount> offered(const ById<MoneyAccount> &accounts) const override;
    Task<> store() override;
    QString done() const override;

private:
    bool holdsTds() const { return m_mode == SupplierMoneyMode::Pay && m_supplier.tdsRate > 0 && tdsOn(m_restaurant); }
    void suggestTds();
    qint64 amountTyped() const;
    qint64 tdsTyped() const;
    qint64 balanceAfter() const;
    QString money(qint64 paise) const;

    const Supplier m_supplier;
    const SupplierMoneyMode m_mode;
    const SupplierDues m_dues;
    const std::optional<Purchase> m_bill;
    QString m_tds;
    bool m_isTdsTyped = false;
};

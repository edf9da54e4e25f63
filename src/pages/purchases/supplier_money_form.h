#pragma once
// Money of one supplier: a payment with the tax that is held back from it, a debit note, more dues, or an advance that comes back.
#include "features/data/money_models.h"
#include "features/purchases/supplier_money.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class SupplierMoneyForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made for a supplier.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString intro READ intro CONSTANT FINAL)
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QString saveLabel READ saveLabel CONSTANT FINAL)
    Q_PROPERTY(QString amountLabel READ amountLabel CONSTANT FINAL)
    Q_PROPERTY(QString amountHelp READ amountHelp CONSTANT FINAL)
    Q_PROPERTY(QString amount MEMBER m_amount WRITE setAmount NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)            // about the amount
    Q_PROPERTY(QString tdsLabel READ tdsLabel CONSTANT FINAL)                // empty: none is held back from them
    Q_PROPERTY(QString tdsHelp READ tdsHelp CONSTANT FINAL)
    Q_PROPERTY(QString tds MEMBER m_tds WRITE setTds NOTIFY changed FINAL)
    Q_PROPERTY(QString youPay READ youPay NOTIFY changed FINAL)              // without that tax
    Q_PROPERTY(QString accountLabel READ accountLabel CONSTANT FINAL)        // empty: no money moves
    Q_PROPERTY(QVariantList accounts READ accounts NOTIFY changed FINAL)     // {value, text}
    Q_PROPERTY(QString accountId MEMBER m_accountId NOTIFY changed FINAL)
    Q_PROPERTY(QString upi READ upi NOTIFY changed FINAL)                    // where it can be paid by an app of this device; empty: it can't
    Q_PROPERTY(QString noteHint READ noteHint CONSTANT FINAL)
    Q_PROPERTY(QString note MEMBER m_note NOTIFY changed FINAL)
    Q_PROPERTY(QString clears READ clears NOTIFY changed FINAL)              // "Clears MW/987 (₹6020)"
    Q_PROPERTY(QString after READ after NOTIFY changed FINAL)                // "After this you owe"; empty while nothing is typed
    Q_PROPERTY(QString afterAmount READ afterAmount NOTIFY changed FINAL)
    Q_PROPERTY(bool unsaved READ isUnsaved NOTIFY changed FINAL)
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
public:
    SupplierMoneyForm(const Restaurant &restaurant, const Supplier &supplier, SupplierMoneyMode mode, const SupplierDues &dues, const std::optional<Purchase> &bill = {});
    QString title() const;
    QString intro() const;
    QString symbol() const;
    QString saveLabel() const;
    QString amountLabel() const { return holdsTds() ? QStringLiteral("Amount settled") : QStringLiteral("Amount"); }
    QString amountHelp() const { return holdsTds() ? QStringLiteral("What comes off what you owe, TDS included") : QString(); }
    void setAmount(const QString &text);
    QString tdsLabel() const { return holdsTds() ? "TDS held back (" + tdsRateText(m_supplier.tdsRate) + ')' : QString(); }
    QString tdsHelp() const { return m_bill && m_bill->tax > 0 ? QStringLiteral("On the value before GST, to the rupee") : QStringLiteral("To the rupee"); }
    void setTds(const QString &text);
    QString youPay() const;
    QString accountLabel() const;
    QVariantList accounts() const;
    QString upi() const;
    QString noteHint() const { return m_mode == SupplierMoneyMode::DebitNote ? QStringLiteral("Returned 2 kg tomatoes") : QString(); }
    QString clears() const;
    QString after() const;
    QString afterAmount() const;
    bool isUnsaved() const { return m_amount != m_first || m_isTdsTyped || !m_note.isEmpty(); }
    Q_INVOKABLE void openUpi();
    Q_INVOKABLE void save();

signals:
    void changed();

protected:
    void start() override;

private:
    bool holdsTds() const { return m_mode == SupplierMoneyMode::Pay && m_supplier.tdsRate > 0 && tdsOn(m_restaurant); }
    qint64 amountTyped() const;
    qint64 tdsTyped() const;
    qint64 balanceAfter() const;
    QString money(qint64 paise) const;
    static Task<> record(QPointer<SupplierMoneyForm> form, SupplierMoney money);

    const Restaurant m_restaurant;
    const Supplier m_supplier;
    const SupplierMoneyMode m_mode;
    const SupplierDues m_dues;
    const std::optional<Purchase> m_bill;
    QString m_first, m_amount, m_tds, m_error, m_note, m_accountId = QStringLiteral("cash");
    bool m_isTdsTyped = false, m_saving = false;
    std::shared_ptr<Live<ById<MoneyAccount>>> m_accounts;
};

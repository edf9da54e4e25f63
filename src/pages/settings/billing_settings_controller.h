#pragma once
// How the restaurant bills and what its slips show, as somebody edits it. Nothing is stored before it is saved.
#include "features/data/live_records.h"
#include "features/printing/printer_config.h"
#include "features/setup/billing_samples.h"
#include "features/setup/billing_settings_actions.h"
#include "pages/settings/settings_page.h"
#include "pages/settings/upi_qr_form.h"

class BillingSettingsController : public SettingsPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool showsKot MEMBER m_showsKot NOTIFY changed FINAL)         // not the bill
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
    Q_PROPERTY(bool printing MEMBER m_printing NOTIFY changed FINAL)

    Q_PROPERTY(QVariant draft READ draft NOTIFY changed FINAL)               // a BillingDraft; set() changes it
    Q_PROPERTY(QStringList lines READ lines NOTIFY changed FINAL)            // of the slip that shows
    Q_PROPERTY(UpiQrForm *upi READ upi CONSTANT FINAL)
    Q_PROPERTY(QVariant slip READ slip NOTIFY changed FINAL)                 // that the draft prints

    Q_PROPERTY(QVariantList resets READ resets CONSTANT FINAL)               // value, text; of all choices
    Q_PROPERTY(QVariantList months READ months CONSTANT FINAL)
    Q_PROPERTY(QVariantList roundings READ roundings CONSTANT FINAL)
    Q_PROPERTY(QVariantList onSaves READ onSaves CONSTANT FINAL)             // with help

    Q_PROPERTY(QString firstBill READ firstBill NOTIFY changed FINAL)
    Q_PROPERTY(QString resetHint READ resetHint NOTIFY changed FINAL)
    Q_PROPERTY(bool resetsYearly READ resetsYearly NOTIFY changed FINAL)
    Q_PROPERTY(bool resetsByCount READ resetsByCount NOTIFY changed FINAL)
    Q_PROPERTY(bool resetAfterIsRight READ resetAfterIsRight NOTIFY changed FINAL)
    Q_PROPERTY(bool numbersRepeat READ numbersRepeat NOTIFY changed FINAL)   // within a financial year
    Q_PROPERTY(QString financialYear READ financialYear NOTIFY changed FINAL)
    Q_PROPERTY(QString roundingHint READ roundingHint NOTIFY changed FINAL)
public:
    using SettingsPage::SettingsPage;

    QVariant draft() const { return QVariant::fromValue(m_draft); }
    QStringList lines() const { return (m_showsKot ? m_draft.kotLines : m_draft.billLines).values(); }
    UpiQrForm *upi() { return &m_upi; }
    QVariant slip() const;

    QVariantList resets() const;
    QVariantList months() const;
    QVariantList roundings() const;
    QVariantList onSaves() const;

    QString firstBill() const { return invoicePreview(m_draft.prefix); }
    QString resetHint() const;
    bool resetsYearly() const { return m_draft.reset == InvoiceReset::Yearly; }
    bool resetsByCount() const { return m_draft.reset == InvoiceReset::Count; }
    bool resetAfterIsRight() const { return parseInvoiceResetAfter(m_draft.resetAfter).has_value(); }
    bool numbersRepeat() const { return m_draft.reset != InvoiceReset::Never && !resetsYearly(); }
    QString financialYear() const;
    QString roundingHint() const;

    Q_INVOKABLE void reopen();                       // shows what is stored now, unless something was edited
    Q_INVOKABLE void set(const QString &name, const QVariant &value);
    Q_INVOKABLE void showLine(const QString &line, bool shown);
    Q_INVOKABLE void save();
    Q_INVOKABLE void testPrint();

protected:
    void start() override;

private:
    JsonObject patchOf(const Restaurant &restaurant) const;
    BillingSample sample() const;
    static Task<> print(QPointer<BillingSettingsController> self);
    void takeLogo();
    static Task<> loadLogo(QPointer<BillingSettingsController> self, QString key);
    static Task<> store(QPointer<BillingSettingsController> self, JsonObject patch);

    Restaurant m_stored = {};                        // when the page was opened or last saved
    BillingDraft m_draft, m_opened;
    UpiQrForm m_upi;
    std::shared_ptr<Live<ById<MoneyAccount>>> m_accounts;
    std::shared_ptr<Live<Menu>> m_menu;
    std::shared_ptr<Live<Printers>> m_printers;
    QString m_logoKey;
    QByteArray m_logo;
    bool m_showsKot = false, m_saving = false, m_printing = false;
};

/*
 * Holds an editable copy of the billing settings and offers the page what follows from it:
 * choices, hints, the team's tip points and a sample slip. Almost everything is worked out from
 * m_draft at the moment it is read, so the changed signal is what makes the page read again. The
 * overrides hook into the load, check and save steps of SettingsOf, mainly to take the separate
 * UPI form along. Lists from the data layer are followed as Shown members and are not part of the
 * draft.
 */
#pragma once
// How the restaurant bills and what its slips show, as somebody edits it. Nothing is stored before it is saved.
#include "features/data/money_models.h"
#include "features/menu/menu_models.h"
#include "features/printing/printer_config.h"
#include "features/setup/billing_samples.h"
#include "features/setup/billing_settings_actions.h"
#include "features/staff/team.h"
#include "pages/settings/settings_form.h"
#include "pages/settings/upi_qr_form.h"

class BillingSettingsController : public SettingsOf<BillingDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool showsKot MEMBER m_showsKot NOTIFY changed FINAL)         // not the bill
    Q_PROPERTY(bool printing MEMBER m_printing NOTIFY changed FINAL)

    Q_PROPERTY(QVariant lines READ lines NOTIFY changed FINAL)               // of the slip that shows
    Q_PROPERTY(QVariantMap preview READ preview NOTIFY changed FINAL)        // which lines the slips have, and what else is seen there
    Q_PROPERTY(UpiQrForm *upi READ upi CONSTANT FINAL)
    Q_PROPERTY(QVariant slip READ slip NOTIFY changed FINAL)                 // that the draft prints

    Q_PROPERTY(QVariantList resets READ resets CONSTANT FINAL)               // value, text; of all choices
    Q_PROPERTY(QVariant months READ months CONSTANT FINAL)
    Q_PROPERTY(QVariant roundings READ roundings CONSTANT FINAL)
    Q_PROPERTY(QVariant onSaves READ onSaves CONSTANT FINAL)                 // with help

    Q_PROPERTY(QVariantList orderTypes READ orderTypes CONSTANT FINAL)
    Q_PROPERTY(QVariant team READ team NOTIFY changed FINAL)                 // id, name, role, points: of the pool of tips

    Q_PROPERTY(QString firstBill READ firstBill NOTIFY changed FINAL)
    Q_PROPERTY(QVariant resetHints READ resetHints NOTIFY changed FINAL)     // of each choice
    Q_PROPERTY(QString resetHint READ resetHint NOTIFY changed FINAL)
    Q_PROPERTY(bool resetsYearly READ resetsYearly NOTIFY changed FINAL)
    Q_PROPERTY(bool resetsByCount READ resetsByCount NOTIFY changed FINAL)
    Q_PROPERTY(bool resetAfterIsRight READ resetAfterIsRight NOTIFY changed FINAL)
    Q_PROPERTY(bool numbersRepeat READ numbersRepeat NOTIFY changed FINAL)   // within a financial year
    Q_PROPERTY(QString financialYear READ financialYear NOTIFY changed FINAL)
    Q_PROPERTY(QString roundingHint READ roundingHint NOTIFY changed FINAL)
public:
    using SettingsOf::SettingsOf;

    // The lines come out of a QSet, so their order means nothing and may differ from one read to
    // the next.
    QStringList lines() const { return (m_showsKot ? m_draft.kotLines : m_draft.billLines).values(); }
    // Points to a member, so it lives exactly as long as this controller.
    UpiQrForm *upi() { return &m_upi; }
    QVariant slip() const;

    QVariantList resets() const;
    QVariantList months() const;
    QVariantList roundings() const;
    QVariantList onSaves() const;
    QVariantList orderTypes() const;
    QVariantList team() const;
    QVariantMap preview() const;

    QString firstBill() const { return invoicePreview(m_draft.prefix); }
    QStringList resetHints() const;
    QString resetHint() const { return hintOf(m_draft.reset); }
    bool resetsYearly() const { return m_draft.reset == InvoiceReset::Yearly; }
    bool resetsByCount() const { return m_draft.reset == InvoiceReset::Count; }
    // Looks at the typed text itself, while hintOf() quietly uses the stored number when that text
    // cannot be read.
    bool resetAfterIsRight() const { return parseInvoiceResetAfter(m_draft.resetAfter).has_value(); }
    // True for Monthly, Daily and Count. Never does not start over, and Yearly does so only with a
    // new financial year.
    bool numbersRepeat() const { return m_draft.reset != InvoiceReset::Never && !resetsYearly(); }
    QString financialYear() const;
    QString roundingHint() const;

    Q_INVOKABLE void showLine(const QString &line, bool shown);
    Q_INVOKABLE void setTipPoints(const QString &staffId, int points);
    // Prints the slip that shows; printSample() lets the caller name one instead.
    Q_INVOKABLE void testPrint() { printSample(m_showsKot); }
    Q_INVOKABLE void printSample(bool isKot);

protected:
    void start() override;
    void fetch() override;
    void update() override;
    void read() override;
    bool isUnsaved() const override;
    // Gives only what differs from the settings as they were opened. sample() uses it too, so a
    // mistake here shows in the preview as well as in what is stored.
    JsonObject changes() const override;
    bool maySave() override;
    Errors check() const override;
    // Stores the patch together with the account chosen in m_upi.
    Task<> storePatch(JsonObject patch) override;
    void stored(const QVariant &patch) override;
    void tellSaved() override;

private:
    QString hintOf(InvoiceReset reset) const;
    std::optional<QString> storedUpi() const;        // the account that the bill's QR code pays into
    BillingSample sample(bool isKot) const;
    static Task<> print(QPointer<BillingSettingsController> self, bool isKot);
    void takeLogo();
    static Task<> loadLogo(QPointer<BillingSettingsController> self, QString key);

    // Kept beside the draft, so whoever compares, saves or resets the draft must think of this
    // too.
    UpiQrForm m_upi;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<Menu> m_menu;
    Shown<QList<TeamMember>> m_team;
    Shown<Printers> m_printers;                      // the preview is as wide as their paper
    // The key last asked for. While its picture loads, m_logo still holds the one before.
    QString m_logoKey;
    QByteArray m_logo;
    // m_showsKot picks the slip that lines(), showLine() and slip() work on; m_printing keeps a
    // second test print from starting.
    bool m_showsKot = false, m_printing = false;
};

/*
 * Keeps two states side by side: the draft being edited and the gateway last known to be saved.
 * Most of what the page shows is worked out from these two at each read, so labels, hints and the
 * need for a secret follow the chosen kind with nothing stored twice. Apart from the constant list
 * of kinds, the properties share the one changed signal. Loading, adding an account and removing
 * the gateway run as coroutines beside the base class's own way of saving.
 */
#pragma once
// How an owner connects a payment gateway: the keys are checked and saved by the server. The switches beside them take effect at once.
#include "core/by_id.h"
#include "features/money/payment_gateway.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

// What the owner can edit. The property names double as the keys that write() compares and that
// check() files its errors under, so renaming one means changing both. A new field joins the
// comparison by itself.
struct GatewayDraft {
    Q_GADGET
    Q_PROPERTY(QString kind MEMBER kind FINAL)
    Q_PROPERTY(QString mode MEMBER mode FINAL)                                   // "test" or "live"
    Q_PROPERTY(QString keyId MEMBER keyId FINAL)
    Q_PROPERTY(QString secret MEMBER secret FINAL)
    Q_PROPERTY(QString websiteName MEMBER websiteName FINAL)
    Q_PROPERTY(QString accountId MEMBER accountId FINAL)
public:
    // Mode and website name have to match usualWebsiteName(): with "test" beside any name but
    // WEBSTAGING, write() would take the default for a typed name and stop following the mode.
    QString kind = QStringLiteral("razorpay"), mode = QStringLiteral("test"), keyId, secret, websiteName = QStringLiteral("WEBSTAGING"), accountId;
    bool operator==(const GatewayDraft &) const = default;
};

class GatewayForm : public FormOf<GatewayDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool loading MEMBER m_loading NOTIFY changed FINAL)
    Q_PROPERTY(QString loadError MEMBER m_loadError NOTIFY changed FINAL)
    Q_PROPERTY(bool ready MEMBER m_ready NOTIFY changed FINAL)                   // online payments are there for this restaurant
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)                     // something beside saving is under way
    Q_PROPERTY(bool hasGateway READ hasGateway NOTIFY changed FINAL)
    Q_PROPERTY(QString savedTitle READ savedTitle NOTIFY changed FINAL)          // "Razorpay · Test"
    Q_PROPERTY(QString savedDetail READ savedDetail NOTIFY changed FINAL)
    Q_PROPERTY(QVariant kinds READ kinds CONSTANT FINAL)
    Q_PROPERTY(QString kindName READ kindName NOTIFY changed FINAL)              // of the chosen one, as all that follows
    Q_PROPERTY(QString help READ help NOTIFY changed FINAL)
    Q_PROPERTY(QString keyLabel READ keyLabel NOTIFY changed FINAL)
    Q_PROPERTY(QString keyHint READ keyHint NOTIFY changed FINAL)
    Q_PROPERTY(QString secretLabel READ secretLabel NOTIFY changed FINAL)
    Q_PROPERTY(QString secretHelp READ secretHelp NOTIFY changed FINAL)
    Q_PROPERTY(bool keepsSecret READ keepsSecret NOTIFY changed FINAL)           // an empty one changes nothing
    Q_PROPERTY(bool hasWebsiteName READ hasWebsiteName NOTIFY changed FINAL)
    Q_PROPERTY(QVariant accounts READ accounts NOTIFY changed FINAL)             // {value, text, help}
    Q_PROPERTY(bool canAddAccount READ canAddAccount NOTIFY changed FINAL)       // there is none with the gateway's name
    Q_PROPERTY(bool paysOnSite READ paysOnSite NOTIFY changed FINAL)
    Q_PROPERTY(bool paysByBill READ paysByBill NOTIFY changed FINAL)
    Q_PROPERTY(bool hasSite READ hasSite NOTIFY changed FINAL)                   // a guest website with a name
public:
    using FormOf::FormOf;
    bool hasGateway() const { return m_saved.has_value(); }
    QString savedTitle() const;
    QString savedDetail() const;
    QVariantList kinds() const;
    QString kindName() const { return kind().name; }
    QString help() const;
    QString keyLabel() const { return kind().keyLabel; }
    QString keyHint() const;
    QString secretLabel() const { return kind().secretLabel; }
    QString secretHelp() const;
    // With a saved "razorpay" and "paytm" in the draft this is false, as the stored secret belongs
    // to the other gateway.
    bool keepsSecret() const { return m_saved && m_saved->provider == m_draft.kind; }
    bool hasWebsiteName() const { return kind().hasWebsiteName; }
    QVariantList accounts() const;
    bool canAddAccount() const;
    bool paysOnSite() const;
    bool paysByBill() const;
    bool hasSite() const { return !m_site->isEmpty(); }

    Q_INVOKABLE void load();
    Q_INVOKABLE void addAccount();
    Q_INVOKABLE void disconnectGateway();
    Q_INVOKABLE void letPay(const QString &where, bool on);                      // "qr": on the website; "bq": by the bill's link

protected:
    void start() override;
    bool write(const QString &field, const QVariant &value) override;
    // Shut until a load has reported ready, and while an account is being added or the gateway
    // removed, so a save cannot start in the middle of either.
    bool maySave() override { return m_ready && !m_busy; }
    Errors check() const override;
    Task<QVariant> store(GatewayDraft draft) override;
    void stored(const QVariant &saved) override;

private:
    const GatewayKind &kind() const;
    void show(std::optional<PayGateway> saved);
    // These are static and take a QPointer because the form can be destroyed at an await, where a
    // bare this would dangle.
    static Task<> read(QPointer<GatewayForm> self);
    static Task<> add(QPointer<GatewayForm> self);
    static Task<> disconnect(QPointer<GatewayForm> self);

    Shown<ById<MoneyAccount>> m_accounts;
    Shown<QString> m_site;
    // Set by show() after a load or a save and emptied by disconnect(). Of the secret, only its
    // last four characters are read from it.
    std::optional<PayGateway> m_saved;
    bool m_loading = true, m_ready = false, m_busy = false;
    QString m_loadError;
};

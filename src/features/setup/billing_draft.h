#pragma once
// The billing settings as somebody edits them, and what their changes come to.
#include "features/billing/billing_settings.h"
#include "features/billing/tips.h"
#include "features/printing/receipt_settings.h"
#include <QSet>
#include <QVariant>

// What forms hold. They read and set each value by its name.
struct BillingDraft {
    Q_GADGET
    Q_PROPERTY(QString prefix MEMBER prefix)
    Q_PROPERTY(InvoiceReset reset MEMBER reset)
    Q_PROPERTY(QString resetAfter MEMBER resetAfter)
    Q_PROPERTY(int fyStartMonth MEMBER fyStartMonth)
    Q_PROPERTY(int dayStarts MEMBER dayStarts)
    Q_PROPERTY(bool calculateChange MEMBER calculateChange)
    Q_PROPERTY(Rounding rounding MEMBER rounding)
    Q_PROPERTY(bool itemSummary MEMBER itemSummary)
    Q_PROPERTY(OnSave onSave MEMBER onSave)
    Q_PROPERTY(bool whatsAppBill MEMBER whatsAppBill)
    Q_PROPERTY(bool shareHeldCarts MEMBER shareHeldCarts)
    Q_PROPERTY(bool feedbackQr MEMBER feedbackQr)
    Q_PROPERTY(QString notePresets MEMBER notePresets)
    Q_PROPERTY(bool splitKotByStation MEMBER splitKotByStation)
    Q_PROPERTY(QString tokenPrefix MEMBER tokenPrefix)
    Q_PROPERTY(bool splitTokenByStation MEMBER splitTokenByStation)
    Q_PROPERTY(int tokenCopies MEMBER tokenCopies)
    Q_PROPERTY(KotFont kotFont MEMBER kotFont)
    Q_PROPERTY(KotFont billFont MEMBER billFont)
    Q_PROPERTY(KotFont logoSize MEMBER logoSize)
    Q_PROPERTY(QVariantList homeOrders READ homeOrders WRITE setHomeOrders)
    Q_PROPERTY(bool homeReadyRow MEMBER homeReadyRow)
    Q_PROPERTY(bool tipsOn MEMBER tipsOn)
    Q_PROPERTY(TipTo tipTo MEMBER tipTo)
    Q_PROPERTY(QString tipPresets MEMBER tipPresets)
public:
    struct TipShare {
        QString staffId, role;
        int points = 1;                      // of the pool
        bool operator==(const TipShare &) const = default;
        static int usual(const QString &role) { return role == QLatin1String("owner") ? 0 : 1; }
    };

    QString prefix;                          // of bill numbers
    InvoiceReset reset = InvoiceReset::Never;
    QString resetAfter;                      // a number as it is typed
    int fyStartMonth = 0;                    // 1 to 12
    int dayStarts = 0;                       // minutes after midnight
    bool calculateChange = false;
    Rounding rounding = Rounding::Nearest;
    bool itemSummary = false;
    OnSave onSave = OnSave::JustSave;
    bool whatsAppBill = false, shareHeldCarts = false, feedbackQr = false;
    QString notePresets;                     // "Less spicy, No onion"
    bool splitKotByStation = false;
    QString tokenPrefix;
    bool splitTokenByStation = false;
    int tokenCopies = 0;
    QSet<QString> billLines, kotLines;       // that print, by the keys of ReceiptSettings
    KotFont kotFont = KotFont::Medium, billFont = KotFont::Medium, logoSize = KotFont::Medium;
    std::optional<QString> upiAccount = {};  // that the bill's QR code pays into
    OrderTypes homeTypes = {};               // of orders that the home shows while they are cooked
    bool homeReadyRow = true;                // … and those that are ready in a row of their own
    bool tipsOn = true;
    TipTo tipTo = TipTo::Pool;
    QString tipPresets;                      // "5%, 10%, 20"
    std::vector<TipShare> tipShares = {};    // of the whole team, once they were edited

    QVariantList homeOrders() const;
    void setHomeOrders(const QVariantList &types);

    static BillingDraft of(const Restaurant &restaurant);
    bool operator==(const BillingDraft &) const = default;
};

// What differs from the restaurant's settings; empty when nothing does. A setting at its usual value is null there: it
// leaves the document.
JsonObject billingSettingsPatch(const Restaurant &restaurant, const BillingDraft &draft);

std::optional<qint64> parseInvoiceResetAfter(const QString &text);   // 9 to 99,999,999

// What forms say below the numbering of bills.
QString invoicePreview(const QString &prefix);                       // "INV-001"
QString invoiceResetHint(InvoiceReset reset, qint64 resetAfter, int fyStartMonth, const QString &prefix);

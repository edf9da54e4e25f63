#pragma once
// The billing settings as somebody edits them, and what their changes come to.
#include "features/billing/billing_settings.h"
#include "features/billing/tips.h"
#include "features/printing/receipt_settings.h"
#include <QSet>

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
    Q_PROPERTY(KotFont logoSize MEMBER logoSize)
public:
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
    KotFont kotFont = KotFont::Medium, logoSize = KotFont::Medium;
    std::optional<QString> upiAccount = {};  // that the bill's QR code pays into

    static BillingDraft of(const Restaurant &restaurant);
    bool operator==(const BillingDraft &) const = default;
};

// Only phones and tablets offer these.
struct BillingExtras {
    struct TipShare {
        QString staffId, role;
        int points = 1;                      // of the pool
    };
    KotFont billFont = KotFont::Medium;
    bool heroReadyRow = true;
    OrderTypes heroOrderTypes = {};
    std::vector<TipShare> tipShares = {};    // of the whole team; without any the stored ones stay
    std::optional<std::vector<TipPreset>> tipPresets = {};   // once they were edited
    TipTo tipTo = TipTo::Pool;
    bool tipsOn = true;
};

// What differs from the restaurant's settings; empty when nothing does. A setting at its usual value is null there: it
// leaves the document.
JsonObject billingSettingsPatch(const Restaurant &restaurant, const BillingDraft &draft, const std::optional<BillingExtras> &extras = {});

std::optional<qint64> parseInvoiceResetAfter(const QString &text);   // 9 to 99,999,999

// What forms say below the numbering of bills.
QString invoicePreview(const QString &prefix);                       // "INV-001"
QString invoiceResetHint(InvoiceReset reset, qint64 resetAfter, int fyStartMonth, const QString &prefix);

#pragma once
// What of a supplier's bill leaves the stock again: goods that went back, or a bill that is cancelled.
#include "features/purchases/purchase_commands.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// Nothing: they thought better of it. An empty list: it all stays.
Task<std::optional<QList<StockBack>>> askForStockBack(QPointer<QObject> page, Purchase bill, bool cancels);

class StockBackForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by askForStockBack().")
    Q_PROPERTY(bool cancels MEMBER m_cancels CONSTANT FINAL)                 // the bill, too
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString intro READ intro CONSTANT FINAL)
    Q_PROPERTY(QVariantList choices READ choices CONSTANT FINAL)             // {value, text, detail, icon}
    Q_PROPERTY(QString choice MEMBER m_choice WRITE setChoice NOTIFY changed FINAL)
    Q_PROPERTY(QVariant lines READ lines NOTIFY changed FINAL)               // {name, detail, quantity, unit}
    Q_PROPERTY(QString saveLabel READ saveLabel NOTIFY changed FINAL)
    Q_PROPERTY(bool unsaved READ isUnsaved NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
public:
    StockBackForm(const Purchase &bill, bool cancels);
    QString title() const { return m_cancels ? QStringLiteral("What about the stock?") : QStringLiteral("Did goods go back?"); }
    QString intro() const;
    QVariantList choices() const;
    void setChoice(const QString &choice);
    QVariantList lines() const;
    QString saveLabel() const;
    bool isUnsaved() const { return m_quantities != m_first; }
    Q_INVOKABLE void setQuantity(int line, const QString &text);
    Q_INVOKABLE void save();

signals:
    void changed();

private:
    const QString m_title;                                                   // of the bill
    const QList<PurchaseLine> m_lines;
    const bool m_cancels;
    QString m_choice, m_error;
    QStringList m_first, m_quantities;       // of each line
};

#pragma once
// What is asked about the dishes of a table: which go on a bill of their own or are taken off, and how many a KOT shall have.
#include "features/billing/kitchen_changes.h"
#include "features/menu/menu_models.h"
#include "features/tables/run_order.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

struct PickLines {
    enum Purpose { Split, Cancel };
    Purpose purpose = Split;
    QList<BillLine> lines;
    QString symbol;                          // of the currency
    QList<qint64> takeaway = {};             // numbers of KOTs to take away
    bool printsKots = true;
};
Task<std::optional<QList<BillLine>>> askForLines(const QObject *page, PickLines question);               // with how many of each
Task<std::optional<KitchenChanges>> askForKotEdit(const QObject *page, QString title, QList<BillLine> lines, QString symbol, Menu menu, bool printsKots);

// Whoever frees a table drops what waits there: orders that its guests sent from their phones, and what is saved for later.
// `freeing`: "Billing frees the table and", `action`: "Bill anyway".
Task<bool> mayDropWaiting(const QObject *page, QString restaurantId, RunOrder order, QString freeing, QString action, QString otherwise);

class PickLinesForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString message READ message CONSTANT FINAL)
    Q_PROPERTY(bool cancels READ cancels CONSTANT FINAL)
    Q_PROPERTY(QVariantList lines READ lines CONSTANT FINAL)                 // {lineId, text, detail}
    Q_PROPERTY(QVariantMap picked READ picked NOTIFY changed FINAL)          // by line id {text, less, more}
    Q_PROPERTY(QString confirmLabel READ confirmLabel NOTIFY changed FINAL)
    Q_PROPERTY(bool canConfirm READ canConfirm NOTIFY changed FINAL)
public:
    explicit PickLinesForm(PickLines question) : m_question(std::move(question)) {}
    QString title() const { return cancels() ? "Cancel items" : "Split bill"; }
    QString message() const;
    bool cancels() const { return m_question.purpose == PickLines::Cancel; }
    QVariantList lines() const;
    QVariantMap picked() const;
    QString confirmLabel() const;
    bool canConfirm() const { return !chosen().isEmpty(); }
    Q_INVOKABLE void step(const QString &lineId, int by);                    // what was weighed goes all or not at all
    Q_INVOKABLE void confirm();

signals:
    void changed();

private:
    QList<BillLine> chosen() const;

    const PickLines m_question;
    QHash<QString, double> m_picked;
};

class KotEditForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString title MEMBER m_title CONSTANT FINAL)
    Q_PROPERTY(QString message READ message NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList lines READ lines CONSTANT FINAL)                 // {lineId, name}
    Q_PROPERTY(QVariantMap edited READ edited NOTIFY changed FINAL)          // by line id {text, change, off, less, canLess, canMore}
    Q_PROPERTY(QString confirmLabel READ confirmLabel NOTIFY changed FINAL)
    Q_PROPERTY(bool canConfirm READ canConfirm NOTIFY changed FINAL)
public:
    KotEditForm(QString title, QList<BillLine> lines, QString symbol, const Menu &menu, bool printsKots);
    QString message() const;
    QVariantList lines() const;
    QVariantMap edited() const;
    QString confirmLabel() const;
    bool canConfirm() const;
    Q_INVOKABLE void step(const QString &lineId, int by);
    Q_INVOKABLE void confirm();

signals:
    void changed();

private:
    double mostOf(const BillLine &line) const;

    const QString m_title;
    const QList<BillLine> m_lines;
    const QString m_symbol;
    const bool m_printsKots;
    QHash<QString, double> m_quantities;
    QStringList m_outOfStock;                // ids of lines of which no more are to be had
};

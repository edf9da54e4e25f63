/*
 * Declares the dialog of saved carts, its rows and the text for their age. The form keeps live
 * carts and customers from start() on, and the rows are only a picture of them: an id from a row
 * is looked up in the live list before anything is done with it.
 */
#pragma once
#include "core/widgets/row_list.h"
#include "features/selling/held_carts.h"
#include "pages/dialogs/dialog_form.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

// Everything but the id is ready to show, so a changed customer, total or age makes a row unequal
// to the one before.
struct HeldCartRow {
    Q_GADGET
    Q_PROPERTY(QString cartId MEMBER id FINAL)
    Q_PROPERTY(QString iconName MEMBER icon FINAL)
    Q_PROPERTY(QString title MEMBER title FINAL)
    Q_PROPERTY(QString lines MEMBER lines FINAL)
    Q_PROPERTY(QString details MEMBER details FINAL)
    Q_PROPERTY(QString total MEMBER total FINAL)
public:
    QString id, icon, title, lines, details, total;
    const QString &key() const { return id; }
    bool operator==(const HeldCartRow &) const = default;
};

QString heldAgo(qint64 at, const QDateTime &now);    // "just now", "5 min ago", "3 h ago", "Jan 4"

// The saved carts of today: one is taken up again, others can be deleted.
class HeldCartForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QAbstractItemModel *carts READ carts CONSTANT FINAL)
    Q_PROPERTY(QString about READ about CONSTANT FINAL)
public:
    // The restaurant and the open cart's id stay fixed while the dialog is open; the live lists
    // come only with start().
    HeldCartForm(Restaurant restaurant, QString openId) : m_restaurant(std::move(restaurant)), m_openId(std::move(openId)) {}
    QAbstractItemModel *carts() { return &m_rows; }
    QString about() const;                               // where they are kept, and for how long
    Q_INVOKABLE void pick(const QString &id);
    Q_INVOKABLE void remove(const QString &id);

protected:
    void start() override;

private:
    // Takes the cart by value, as it was when the cashier asked, to compare it with the live one
    // after the question.
    static Task<> removeNow(QPointer<HeldCartForm> form, HeldCart held);
    void showCarts();
    std::optional<HeldCart> cartWith(const QString &id) const;

    const Restaurant m_restaurant;
    // This cart gets no row, as it is on the page already. Empty when none is open.
    const QString m_openId;
    std::shared_ptr<Live<QList<HeldCart>>> m_carts;
    std::shared_ptr<Live<ById<Customer>>> m_customers;
    RowList<HeldCartRow> m_rows;
};

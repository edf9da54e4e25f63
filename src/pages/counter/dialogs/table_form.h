#pragma once
#include "features/tables/floor.h"
#include "features/tables/guest_orders.h"
#include "features/tables/running_tables.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// The tables of the floor, and what goes on at each of them now.
class TableForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString noTable READ noTable CONSTANT FINAL)                      // the button to go on without one; empty: there is none
    Q_PROPERTY(bool isNeeded READ isNeeded CONSTANT FINAL)                       // see TableQuestion
    Q_PROPERTY(bool several MEMBER m_several CONSTANT FINAL)
    Q_PROPERTY(QVariantList sections READ sections NOTIFY floorChanged FINAL)    // {name, tables: {id, name}}
    Q_PROPERTY(QString failure READ failure NOTIFY floorChanged FINAL)           // why there are none
    Q_PROPERTY(QVariantMap states READ states NOTIFY statesChanged FINAL)        // by table id {text, look, allowed}
    Q_PROPERTY(QVariantMap free READ freeCounts NOTIFY statesChanged FINAL)      // by the section's name "3 of 5 free"
    Q_PROPERTY(QString confirmLabel READ confirmLabel NOTIFY statesChanged FINAL)
    Q_PROPERTY(bool canConfirm READ canConfirm NOTIFY statesChanged FINAL)
public:
    enum Look { Free, Running, Joined, Closed, Chosen };
    Q_ENUM(Look)
    TableForm(QString restaurantId, TableQuestion question, bool several)
        : m_restaurantId(std::move(restaurantId)), m_question(std::move(question)), m_several(several) {}
    QString title() const { return m_question.title; }
    QString noTable() const { return m_question.noTable; }
    bool isNeeded() const { return m_question.isNeeded; }
    QVariantList sections() const;
    QString failure() const { return m_floor->failure(); }
    QVariantMap states() const;
    QVariantMap freeCounts() const;
    QString confirmLabel() const;
    bool canConfirm() const { return !m_chosen.isEmpty(); }
    Q_INVOKABLE void remind();                                                   // that nothing goes on without a table
    Q_INVOKABLE void pick(const QString &tableId);
    Q_INVOKABLE void pickNone() { emit answered(QString("")); }
    Q_INVOKABLE void confirm() { emit answered(m_chosen); }

signals:
    void floorChanged();
    void statesChanged();

protected:
    void start() override;

private:
    const TableStates &tables() const;
    QList<DiningTable> tablesIn(const FloorSection &section) const;
    bool allows(const DiningTable &table) const;
    bool isClosed(const DiningTable &table) const;
    void follow();

    const QString m_restaurantId;
    const TableQuestion m_question;
    const bool m_several;
    bool m_isTouch = false;
    QStringList m_chosen;
    Floor m_shown;                           // with all who sit there
    std::shared_ptr<Live<Floor>> m_floor;
    std::shared_ptr<Live<TableStates>> m_tables;
    std::shared_ptr<Live<QList<QrOrder>>> m_guestOrders;
};

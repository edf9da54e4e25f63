#pragma once
#include "features/tables/floor.h"
#include "features/tables/running_tables.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// The tables of the floor, and what goes on at each of them now.
class TableForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QVariantList sections READ sections NOTIFY floorChanged FINAL)    // {name, tables: {id, name, free}}
    Q_PROPERTY(QString failure READ failure NOTIFY floorChanged FINAL)           // why there are none
    Q_PROPERTY(QVariantMap busy READ busy NOTIFY busyChanged FINAL)              // by the id of each table with guests {text, joined}
public:
    explicit TableForm(QString restaurantId) : m_restaurantId(std::move(restaurantId)) {}
    QVariantList sections() const;
    QString failure() const { return m_floor->failure(); }
    QVariantMap busy() const;
    Q_INVOKABLE void pick(const QString &tableId) { emit answered(tableId); }

signals:
    void floorChanged();
    void busyChanged();

protected:
    void start() override;

private:
    const Floor &floor() const;

    QString m_restaurantId;
    std::shared_ptr<Live<Floor>> m_floor;
    std::shared_ptr<Live<TableStates>> m_tables;
};

#pragma once
// The Tab key goes through a list from top to bottom, whatever the order in which its rows were made.
#include <QQuickItem>

class TabOrder : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem *of MEMBER m_of REQUIRED FINAL)        // the list's contentItem
public:
    using QQuickItem::QQuickItem;

protected:
    void itemChange(ItemChange change, const ItemChangeData &value) override;

private:
    void sort();

    QQuickItem *m_of = nullptr;
    QMetaObject::Connection m_focus;
};

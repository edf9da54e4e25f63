#pragma once
// All that a page's controller has to show, also what nobody has scrolled to.
#include <QAbstractItemModel>
#include <QDebug>
#include <QMetaProperty>

inline QString everythingOn(const QObject &page)
{
    QString text;
    QDebug out(&text);
    for (int i = 0; i < page.metaObject()->propertyCount(); ++i) {
        const QVariant value = page.metaObject()->property(i).read(&page);
        const auto list = qobject_cast<const QAbstractItemModel *>(value.value<QObject *>());
        for (int row = 0; list && row < list->rowCount(); ++row)
            for (const int role : list->roleNames().keys())
                out << list->data(list->index(row, 0), role);
        if (!list)
            out << value;
    }
    return text;
}

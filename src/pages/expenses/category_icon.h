#pragma once
// The sign of what money is spent on, by the names of Icons.
#include <QHash>
#include <QString>

inline QString categoryIcon(const QString &categoryId)
{
    static const QHash<QString, QString> icons{{"raw", "inventory"}, {"sal", "staff"}, {"rent", "store"}, {"util", "quick"}, {"gas", "cooking"},
                                               {"pack", "takeaway"}, {"maint", "repairs"}, {"mkt", "marketing"}, {"trans", "delivery"}, {"tax", "document"}};
    return icons.value(categoryId, QStringLiteral("expenses"));
}

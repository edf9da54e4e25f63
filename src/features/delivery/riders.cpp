/*
 * Builds the counter's list of riders from cash accounts, duties and staff, and puts the last cash
 * handover into words. riderRows first collects one name for each uid from the three sources, then
 * looks up account, duty and number of deliveries for it. Somebody known to just one source still
 * gets a row.
 */
#include "features/delivery/riders.h"
#include "features/orders/bill_texts.h"
#include <algorithm>

static QString ownerOf(QString account)
{
    static const QString beginning = QStringLiteral("Cash with ");
    // "Cash with Ramesh" gives "Ramesh"; a name without these words is given whole.
    const qsizetype at = account.indexOf(beginning);
    return at < 0 ? account : account.remove(at, beginning.size());
}

QList<RiderRow> riderRows(const RiderAccounts &accounts, const Deliveries &deliveries, const RiderDuties &duties, const QList<Actor> &staff)
{
    // Later sources overwrite earlier ones: the staff list wins over the duty, and the duty over
    // the account's name. An empty name overwrites as well, and is shown as "Rider" below.
    QHash<QString, QString> names;
    for (const auto &[uid, account] : accounts.asKeyValueRange())
        names[uid] = ownerOf(account.name);
    for (const RiderDuty &duty : duties)
        names[duty.uid] = duty.name;
    for (const Actor &member : staff)
        names[member.id] = member.name;

    const QHash<QString, int> out = deliveriesOut(deliveries);
    const auto find = [](const auto &all, const QString &uid) { return all.contains(uid) ? std::optional(all[uid]) : std::nullopt; };
    QList<RiderRow> rows;
    for (const auto &[uid, name] : names.asKeyValueRange())
        rows << RiderRow{.uid = uid, .name = name.isEmpty() ? QStringLiteral("Rider") : name, .account = find(accounts, uid), .duty = find(duties, uid), .out = out.value(uid)};
    // A hash has no order of its own, so the uid settles equal names and rows don't swap places
    // between calls.
    std::ranges::sort(rows, {}, [](const RiderRow &row) { return std::tuple(!row.isOnDuty(), row.name.toLower(), row.uid); });
    return rows;
}

QString lastHandoverText(const RiderDuty &duty, const std::function<QString(qint64)> &money)
{
    if (duty.history.isEmpty())
        return {};
    const DutyHandover &last = duty.history.back();
    // Expected 230000 and counted 228000 give -2000, shown as money(2000) with "short".
    const qint64 over = last.counted - last.expected;
    const QString result = over == 0 ? QStringLiteral("exact") : over < 0 ? money(-over) + " short" : money(over) + " over";
    QStringList parts{"Last handover " + billTime(last.handedAt), money(last.counted), result, last.by.name.isEmpty() ? QString() : "to " + last.by.name};
    // Without a name for who took it the last part is empty, and would leave a separator at the
    // end.
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

#include "cloud/demo/demo.h"
#include "cloud/store/changed_docs.h"
#include "features/billing/bill_models.h"
#include "core/business_day.h"
#include "features/tables/run_order.h"
#include "cloud/cloud_test.h"
#include <gtest/gtest.h>

namespace {

struct Sight {
    QMap<QString, int> bills;                // by kind
    QMap<QString, int> documents;            // by kind of document
    std::set<qint64> days;
    std::set<QString> numbers;
    QMap<QString, qint64> sold, closed;      // bills of each day, and those that its close knows of
    int running = 0;
};

Sight monthBefore(const QDateTime &now)
{
    cloud::Store store(":memory:");
    return store.transaction([&](Tx &tx) {
        const cloud::Demo demo = cloud::addDemo(tx);
        cloud::addMonth(tx, demo, Clock([&] { return now.toMSecsSinceEpoch(); }));
        Sight sight;
        for (const DocRow &doc : cloud::ordersSince(tx, demo.restaurantId, 0, -1)) {
            if (doc.data == "null")
                continue;
            ++sight.documents[doc.kind];
            if (doc.kind == u"loy")
                EXPECT_GE(wholeAt(parseJsonObject(doc.data), "p").value_or(0), 0) << qPrintable(doc.docId) << " paid with points of others";
            if (doc.kind == u"day")
                sight.closed[doc.docId] = wholeAt(parseJsonObject(doc.data), "n").value_or(0);
            if (doc.kind != u"order")
                continue;
            const Bill bill = Bill::fromStored(doc.docId, parseJsonObject(doc.data), doc.seq).value();
            EXPECT_LE(bill.createdAt, now.toSecsSinceEpoch());
            EXPECT_TRUE(sight.numbers.insert(bill.number).second) << qPrintable(bill.number);
            sight.days.insert(bill.businessDay);
            sight.sold[QString::number(bill.businessDay)] += bill.status != BillStatus::Voided;
            const std::pair<const char *, bool> kinds[] = {
                {"paid", bill.status == BillStatus::Paid}, {"unpaid", bill.status == BillStatus::Unpaid}, {"on credit", bill.status == BillStatus::Credit},
                {"cancelled", bill.status == BillStatus::Voided}, {"paid in parts", bill.payments.size() > 1}, {"of a part of a table", bill.partBill},
                {"with a tip", bill.tip.has_value()}, {"edited", bill.editCount > 0}, {"by an app", bill.platform.has_value()},
                {"delivered", bill.type == OrderType::Delivery && !bill.platform}, {"discounted", !bill.adjusts.isEmpty()}};
            for (const auto &[kind, isIt] : kinds)
                sight.bills[kind] += isIt;
        }
        return sight;
    });
}

}

TEST(Month, HasOfEverythingAtAnyTime)
{
    for (const char *now : {"2026-03-01T00:20:00", "2026-01-01T04:05:00", "2026-12-31T23:55:00"}) {
        Sight sight = monthBefore(QDateTime::fromString(now, Qt::ISODate));
        for (const auto &[kind, count] : sight.bills.asKeyValueRange())
            EXPECT_GT(count, 0) << qPrintable(kind) << " at " << now;
        EXPECT_GE(sight.days.size(), 30u) << now;
        sight.closed.remove(sight.closed.lastKey());         // the guests of this moment may sit in its last hours
        for (const auto &[day, bills] : sight.closed.asKeyValueRange())
            EXPECT_EQ(bills, sight.sold.value(day)) << "on " << qPrintable(day) << " at " << now;
        for (const char *kind : {"run", "bk", "day", "dlv", "kds"})
            EXPECT_GT(sight.documents.value(kind), 3) << kind << " at " << now;
    }
}

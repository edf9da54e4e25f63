// Once a month the owner sends the accountant a file, from the desktop or a phone.
#include "cloud/http/faults.h"
#include "core/money/money.h"
#include "core/business_day.h"
#include "core/sheets/read_xlsx.h"
#include "features/orders/many_bills.h"
#include "features/reports/sales_summary.h"
#include "features/reports/report_period.h"
#include "journeys/person.h"
#include "support/pdf_text.h"
#include "support/screens/demo_till.h"
#include <QDir>
#include <QQuickItem>
#include <QTemporaryDir>

namespace {

// Sends what is saved to a folder of the test's own, by pointing HOME there. `m_home` gets the old
// value before the constructor's body changes it, and the destructor puts it back before the
// folder is removed.
class Exports : public testing::Test {
protected:
    Exports()
    {
        qputenv("HOME", m_folder.path().toUtf8());
        demo.liveMonth();
        demo.signIn();
    }
    ~Exports() override { qputenv("HOME", m_home); }

    // Last month added up from the bills in the cloud's store, so the till's file is compared with
    // the source and not with the till's own figures.
    SalesSummary sales()
    {
        const DayRange month = reportRange(ReportPeriod::LastMonth, businessDay(QDateTime::currentDateTime(), 240));
        return demo.cloud.store.transaction([&](Tx &tx) { return summarize(billsOfDays(tx, demo.demo.restaurantId, month.from, month.to)); });
    }
    // Waits for a file with this ending and gives the first one. A test that saves several of a
    // kind must remove each before the next, or it gets the old one again.
    QString saved(Person &owner, const QString &ending)
    {
        const QDir folder(m_folder.filePath("Downloads"));
        owner.until([&] { return !folder.entryList({"*" + ending}).isEmpty(); }, "a file is saved: " + ending);
        return folder.filePath(folder.entryList({"*" + ending}).value(0));
    }

    DemoTill demo;

private:
    const QByteArray m_home = qgetenv("HOME");
    const QTemporaryDir m_folder;
};

QString textOf(const QString &name)
{
    QFile pdf(name);
    EXPECT_TRUE(pdf.open(QFile::ReadOnly));
    return textOfPdf(pdf.readAll());
}

}

TEST_F(Exports, AMonthIsWholeOrItsFileSaysWhatItLacks)
{
    demo.till().open();
    Person owner(demo.till(), "exports");
    // The bills of last month can't be fetched while this lasts. The file is saved nevertheless
    // and must say so.
    demo.cloud.services.faults.add("/v1/restaurants/*/orders", {.cut = true}, cloud::Faults::always);
    owner.click("Reports");
    owner.click("Last month");
    owner.click("Export (Excel or PDF)");
    // GSTR-1 is chosen first on purpose: changing to PDF has to fall back to a report that can be
    // one.
    owner.click("GSTR-1");
    owner.click("PDF, To print or share");
    owner.sees("Export Sales summary");              // GSTR-1 is no PDF
    owner.sees("Retry");
    owner.click("Export Sales summary");
    const QString first = saved(owner, ".pdf");
    owner.sees("Saved to " + first);
    EXPECT_TRUE(textOf(first).contains("could not be fetched."));
    QFile::remove(first);

    demo.cloud.services.faults.clear();
    owner.click("Export (Excel or PDF)");
    owner.click("PDF, To print or share");
    // After `clear` the same export must be whole: it has the net sales of the cloud and no longer
    // says that something is missing.
    const SalesSummary sold = sales();
    owner.click("Export Sales summary");
    const QString text = textOf(saved(owner, ".pdf"));
    EXPECT_TRUE(text.contains(inr(sold.netSales, "₹")));
    EXPECT_FALSE(text.contains("could not be fetched"));
}

TEST_F(Exports, EnterExportsRightAfterThePeriodWasChosen)
{
    demo.till().open();
    demo.till().window().resize(1280, 800);
    Person owner(demo.till(), "exports-enter");
    owner.click("Reports");
    for (const char *key : {"Return", "Enter"}) {    // that of the keypad, too
        owner.click("Export (Excel or PDF)");
        // In the second round the notice of the first may still be there, and would pass for the
        // new one below.
        owner.seesNo("Saved to…");
        owner.press("Space");                // the period comes first
        owner.type("Last 7");
        // This Return takes the period from the list. The key after it, with no click in between,
        // must reach the export.
        owner.press("Return");
        owner.press(key);
        const QString name = saved(owner, ".xlsx");
        owner.sees("Saved to " + name);
        QFile::remove(name);
    }

    // What was saved is told beside the buttons of the next export.
    owner.click("Export (Excel or PDF)");
    const auto placeOf = [&](const char *name) {
        owner.sees(name);
        const QQuickItem *item = owner.find(name);
        // The three have different parents, so their places can be compared only in the scene's
        // coordinates.
        return item->mapRectToScene(item->boundingRect());
    };
    const QRectF cancel = placeOf("Cancel"), confirm = placeOf("Export Sales summary"), notice = placeOf("Saved to…");
    // Climbs from an item to the nearest parent of this type, or null if there is none. That is
    // why both results are asserted before use.
    const auto around = [](const QQuickItem *item, const char *type) {
        while (item && !item->inherits(type))
            item = item->parentItem();
        return item;
    };
    const QQuickItem *list = around(owner.find("GSTR-3B summary"), "QQuickFlickable"), *dialog = around(list, "QQuickPopupItem");
    ASSERT_TRUE(list && dialog);
    // When the content is no higher than the list, nothing has to be scrolled at 1280 × 800.
    EXPECT_LE(list->property("contentHeight").toDouble(), list->height()) << "nothing is cut on a usual screen";
    // The notice must end before the last 180 pixels of the dialog's width, and the line below
    // keeps it off both buttons as well.
    EXPECT_LT(notice.right(), dialog->x() + dialog->width() - 180) << "the period can be chosen at once";
    EXPECT_FALSE(notice.intersects(cancel) || notice.intersects(confirm));
}

TEST_F(Exports, OnAPhoneOneTapIsEnough)
{
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "touch-exports");
    owner.tap("Reports");
    owner.tap("Yesterday");
    owner.tap("Export (Excel or PDF)");
    owner.tap("PDF");
    // A report that can't be had as PDF is poked while dimmed. The choice of Tally after it must
    // work as usual.
    owner.poke("GSTR-1");                            // dimmed
    owner.tap("Tally");
    owner.seesNo("Sales summary");
    // Tapping the report itself saves the file; there is no button to confirm it.
    owner.tap("Tally: day totals");
    QFile file(saved(owner, ".xml"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    EXPECT_TRUE(file.readAll().contains("Tillora day total"));
}

TEST_F(Exports, TheReportOfOwnDeliveryIsWhole)
{
    const DayRange month = reportRange(ReportPeriod::LastMonth, businessDay(QDateTime::currentDateTime(), 240));
    const auto bills = demo.cloud.store.transaction([&](Tx &tx) { return billsOfDays(tx, demo.demo.restaurantId, month.from, month.to); });
    // Own delivery is without a platform. Voided bills and those still open don't count, so the
    // expected row is made from the same bills the report should have.
    const auto isOwn = [](const Bill &bill) { return bill.type == OrderType::Delivery && !bill.platform && bill.status != BillStatus::Voided && bill.status != BillStatus::Open; };
    const std::string sold = "Own-delivery bills|" + std::to_string(std::ranges::count_if(bills, isOwn));
    // 18 characters, of which 16 take three bytes and two are blanks: 50 bytes, and 250 for five.
    // File systems commonly allow 255 for a name, so with the report's title and ending it must be
    // cut. The start is checked by 20 characters.
    const QString name = QStringLiteral("அன்னபூர்ணா உணவகம் ").repeated(5);       // three bytes a letter
    demo.cloud.store.transaction([&](Tx &tx) { tx.run("UPDATE restaurants SET name = ? WHERE id = ?", name, demo.demo.restaurantId); });
    // The name was changed in the cloud, so the till starts again and signs in to get it.
    demo.restart();
    demo.signIn();
    demo.till().openTouch({820, 1180});
    Person owner(demo.till(), "delivery-export");
    const auto summary = [&] {
        QFile file(saved(owner, ".xlsx"));
        EXPECT_TRUE(QFileInfo(file).fileName().startsWith(name.left(20)));
        EXPECT_TRUE(file.open(QFile::ReadOnly));
        std::string text;
        // Cells are joined by a bar, which makes a row look like `sold`: the label, a bar and the
        // number.
        for (const QStringList &row : readXlsxTable(file.readAll()))
            text += row.join('|').toStdString() + '\n';
        // Removed so that the second export isn't mistaken for this one.
        file.remove();
        return text;
    };
    demo.cloud.services.faults.add("/v1/restaurants/*/orders", {.cut = true}, cloud::Faults::always);
    owner.tap("Reports");
    owner.tap("Own delivery");
    owner.tap("Last month");
    owner.tap("Export own delivery report (Excel)");
    // The first file is made while orders can't be fetched and must say so. The second, from the
    // same page, must have the full count and no such remark.
    EXPECT_NE(summary().find("could not be fetched"), std::string::npos);
    demo.cloud.services.faults.clear();
    owner.tap("Export own delivery report (Excel)");
    const std::string whole = summary();
    EXPECT_NE(whole.find(sold), std::string::npos) << whole;
    EXPECT_EQ(whole.find("could not be fetched"), std::string::npos);
}

// "Close day" at the counter while the tablet goes on selling.
#include "journeys/december.h"
#include "features/auth/sync_controller.h"
#include <QSignalSpy>

struct ClosingDay : December {};

TEST_F(ClosingDay, KnowsOfAllCashUntilItIsStored)
{
    at(1, "13:00");
    sell(counter, "A1", "2 thali", "UPIGPA 420");
    edit(counter, "A1", "thali", "UPIGPA 420, cash -210");
    const QString page = "DayCloseController { day: 20261201; property string shown: opening + ' + ' + expected }";
    const auto close = this->page(counter, page);
    close->setProperty("opening", "1000");
    expectOn(close, {"moves", "expected", "remark"}, {"Opening cash: ₹1000", "Bill refunds: −₹210", "₹790"});
    sell(tablet, "B1", "dosa", "cash 105");
    sync();
    expectOn(close, {"moves", "expected", "remark"}, {"Opening cash: ₹1000", "Cash taken on bills: +₹105", "Bill refunds: −₹210", "₹895"});

    sell(tablet, "B2", "dosa", "cash 105");
    waitFor(get<SyncController>(tablet)->syncNow());     // the counter hasn't heard of it
    close->setProperty("counted", "1000");
    QSignalSpy closed(close.get(), SIGNAL(finished()));
    QMetaObject::invokeMethod(close.get(), "close");
    EXPECT_TRUE(closed.wait(30000));
    EXPECT_NE(printed().find("Cash expected Rs.1000 Cash counted Rs.1000 Difference Rs.0"), std::string::npos) << printed();
    expectOn(this->page(counter, page), {"shown"}, {"1000 + ₹1000"});
}

/*
 * Follows the known faults of a restaurant's printers from two sources: checks that try the
 * printers, and the outcome of jobs that the print service reports. Reports on printers it doesn't
 * know are ignored, and it signals only when the faults alter. One printer here is a virtual one
 * that answers; the other names a Windows queue that cannot be found.
 */
#include "features/printing/printer_health.h"
#include "support/device.h"
#include "support/printer/virtual_printer.h"
#include "support/wait.h"
#include <gtest/gtest.h>

TEST(PrinterHealth, FollowsChecksAndJobs)
{
    Device till(QUrl("http://127.0.0.1:1"));
    VirtualPrinter paper;
    const Printers printers{{.id = "good", .name = "Counter", .address = paper.address()},
                            {.id = "gone", .name = "Kitchen", .kind = PrinterKind::Windows, .address = "No such queue"}};
    till.run([&](Tx &tx) { storePrinters(tx, "R1", printers); });
    const auto service = till.get<PrintService>();
    const auto health = PrinterHealth::watch(till.providers, "R1");
    int changes = 0;
    QObject::connect(health.get(), &PrinterHealth::changed, health.get(), [&] { ++changes; });

    emit service->finished("good", "Counter: no paper");   // before it knows whose printer that is
    EXPECT_TRUE(health->isOk());
    // Two checks overlap on purpose; the fault they both find must be signalled once.
    Task<> first = health->check(), second = health->check();
    waitFor(std::move(first));
    waitFor(std::move(second));
    EXPECT_EQ(health->problems(), (QMap<QString, QString>{{"gone", "Kitchen: not connected. Check the cable and that it is switched on."}}));
    EXPECT_EQ(changes, 1);

    emit service->finished("good", "Counter: no paper");
    EXPECT_EQ(health->problems().value("good"), "Counter: no paper");
    emit service->finished("somebody else's", "Bar: no paper");
    emit service->finished("gone", std::nullopt);
    EXPECT_EQ(health->problems().keys(), QStringList("good"));
    // One for the check, one for the paper fault, one for "gone" recovering; the stranger's report
    // adds none.
    EXPECT_EQ(changes, 3);
    till.run([&](Tx &tx) { storePrinters(tx, "R1", {printers[0]}); });
    waitFor(service->check("R1"));          // by another page
    EXPECT_TRUE(health->isOk());
    // The fourth change came from the check above; clearing what is clear signals nothing.
    emit service->finished("good", std::nullopt);
    EXPECT_EQ(changes, 4);
}

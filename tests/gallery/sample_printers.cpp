/*
 * Saves three printers, two of which share the address of one virtual printer while the third has
 * an address of its own. Saving comes first, as the row that is awaited afterwards is made from
 * what was saved.
 */
#include "gallery/sample_printers.h"
#include "core/async/async.h"
#include "features/data/live_records.h"
#include "features/printing/printer_store.h"
#include "pages/settings/printers_controller.h"
#include <QTest>
#include <QtQml/qqml.h>

void SamplePrinters::connectTo(QObject *page)
{
    // Null when the page has no such controller: the printers are saved all the same, but nothing
    // is waited for.
    auto *controller = page->property("controller").value<PrintersController *>();
    const QString restaurantId = page->property("restaurantId").toString();
    // There must be at least one station, as last() needs an element.
    const QList<Station> stations = menuProvider(providersOf(page), restaurantId)->valueOr(Menu::empty()).sortedStations();
    const Printers printers{
        {.id = "B1", .name = "Bill printer", .address = m_counter.address(), .drawerPin = 2},
        {.id = "B2", .name = "Old bill printer", .address = m_counter.address(), .paperMm = 58, .autoCut = false},
        {.id = "K1", .name = stations.last().name + " printer", .role = PrinterRole::Kot, .stationIds = QStringList(stations.last().id), .address = "127.0.0.9:9100"},
    };
    waitFor(providersOf(page).get<PrinterStore>()->save(restaurantId, printers));
    if (!controller)
        return;
    const auto *kitchen = static_cast<PrinterRows *>(controller->kotPrinters());
    // The rows can still be empty right after saving. After 20 seconds without a problem it warns
    // and goes on.
    if (!QTest::qWaitFor([&] { return !kitchen->rows().empty() && !kitchen->rows().front().problem.isEmpty(); }, 20000))
        qWarning("The printer that is off isn't noticed");
}

static const int known = qmlRegisterType<SamplePrinters>("Tillora.Gallery", 1, 0, "SamplePrinters");
#include "moc_sample_printers.cpp"

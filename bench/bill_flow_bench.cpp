// What a cashier waits for at an open bill of 100 lines: a tap on a dish, and the next bill after the payment.
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/db/session_database.h"
#include "core/storage/secure_store.h"
#include "features/inventory/stock_commands.h"
#include "features/selling/billing_service.h"
#include "features/data/live_records.h"
#include "features/selling/cart_notes.h"
#include "tests/features/billing/scripted_host.h"
#include <QCoreApplication>
#include <QTemporaryDir>
#include <benchmark/benchmark.h>

namespace {

// The offers name D1 to D4, which are ids that fill() puts on the menu.
const Restaurant cafe{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = parseJsonObject(R"({"of": {
    "a": {"n": "Ten percent", "t": "billDiscount", "v": 10, "mb": 500}, "b": {"n": "Two for one", "t": "buyXGetY", "i": ["D1", "D2"]},
    "c": {"n": "Combo", "t": "comboPrice", "v": 199, "i": ["D3", "D4"]}}, "ch": {"p": {"n": "Packing", "v": 5, "au": 1, "ot": ["billing"]}}})")};

// One till with a full menu and an open bill, made anew for each run of a benchmark. The
// constructor goes step by step: the database and store are registered, then filled, then the menu
// is read from them, and only then is the bill opened.
class Counter {
public:
    Counter()
    {
        m_providers.use(std::make_shared<AppDatabase>(m_folder.filePath("tillora.sqlite")));
        m_providers.use<SecureStore>(std::make_shared<MemorySecureStore>());
        waitFor(m_providers.get<AppDatabase>()->transaction(&Counter::fill));
        const auto menu = menuProvider(m_providers, "R1");
        // The menu arrives through the event loop, and its dishes can't be copied before that.
        while (!menu->isReady())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        dishes = menu->value().dishes.all();
        flow = BillFlow::open(m_providers, m_screen, cafe);
        // Needs both `dishes` and `flow`, so it comes last.
        refill();
    }
    // Puts the cart together on the side and hands it over once, so the flow sees one change and
    // not a hundred. The menu must have at least 100 dishes.
    void refill()
    {
        Cart cart;
        for (int i = 0; i < 100; ++i)
            cart = cart.add(lineForDish(dishes[i], cafe));
        flow->setCart(cart);
    }

private:
    static void fill(Tx &tx)
    {
        setValue(tx, "orders.series.R1", R"({"l":"A","n":0})");
        for (int i = 0; i < 50; ++i)
            saveItem(tx, "R1", {.id = "S" + QString::number(i), .name = "Rice", .unit = "kg"}, 100'000);
        // All 2,000 dishes go into a single document. Each uses 0.2 of one stock item, picked by
        // the remainder: D57 uses S7, and every item serves 40 dishes.
        JsonObject dishes, menu = Menu::emptyJson();
        for (int i = 0; i < 2000; ++i) {
            const QString id = "D" + QString::number(i);
            const Dish dish{.id = id, .name = "Paneer " + id, .categoryId = {}, .price = 24000, .links = {{"S" + QString::number(i % 50), 0.2}}};
            dishes[jsonText(id)] = dish.toJson();
        }
        menu["d"] = dishes;
        putDoc(tx, "R1", "menu", "menu", writeJson(menu));
    }

    // Members go in reverse order: the flow first, then the screen and the providers it was opened
    // with, and the folder with the database file last.
    QTemporaryDir m_folder;
    Providers m_providers;
    ScriptedHost m_screen;

public:
    QList<Dish> dishes;
    std::shared_ptr<BillFlow> flow;
};

// The bill is filled once, outside the timing, and every round adds the same dish to it.
void tapOnADish(benchmark::State &state)
{
    Counter counter;
    for (auto _ : state) {
        // The flow and the dish are parameters, not captures: a coroutine keeps its parameters in
        // its own frame, while the lambda itself is gone after this statement.
        launch("tap", [](auto flow, Dish dish) -> Task<> { co_await flow->addDish(dish); }(counter.flow, counter.dishes[50]));
        // Asking for the notes is part of the measured time, and the result is kept from being
        // optimized away.
        benchmark::DoNotOptimize(counter.flow->stockNotes());
    }
}
BENCHMARK(tapOnADish)->Unit(benchmark::kMicrosecond);

void paymentToNextBill(benchmark::State &state)
{
    Counter counter;
    // Only save() is timed. The clock stands still while the 100 lines are put back, so every
    // round saves a bill of the same size.
    for (auto _ : state) {
        waitFor(counter.flow->save());
        state.PauseTiming();
        counter.refill();
        state.ResumeTiming();
    }
}
BENCHMARK(paymentToNextBill)->Unit(benchmark::kMillisecond);

}

int main(int argc, char **argv)
{
    // Has to exist before the benchmarks run, because Counter handles events in its constructor.
    QCoreApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}

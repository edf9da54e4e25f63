/*
 * Sets up a till on a database file of its own and saves the same bill as often as asked. BillTill
 * registers the environment, the database and the secure store first, writes the bill series and
 * the stock, and only then takes the billing service from the providers. Menu and bill are built
 * once for each till, so every save() starts from equal content. Through run() a benchmark works
 * on the same database in a transaction, and save() waits until the bill is there.
 */
#pragma once
// A till that saves counter bills of ten lines.
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/env.h"
#include "core/storage/secure_store.h"
#include "features/billing/bill_math.h"
#include "features/data/inventory_item.h"
#include "features/inventory/stock_commands.h"
#include "features/menu/menu_models.h"
#include "features/selling/billing_service.h"

inline const QStringList stockItems{"RICE", "MILK", "GHEE", "ONION"};

inline Menu menuOfTen()
{
    Menu menu;
    // Each dish uses two neighbouring stock items, the last one going round to the first: D3 takes
    // 0.2 of ONION and 0.05 of RICE. So a bill of all ten touches all four items.
    for (int i = 0; i < 10; ++i)
        menu.dishes.add({.id = "D" + QString::number(i), .name = "Paneer butter masala", .categoryId = "C1", .price = 24000,
                         .links = {{stockItems[i % 4], 0.2}, {stockItems[(i + 1) % 4], 0.05}}});
    return menu;
}

inline BillContent tenLines(const Menu &menu)
{
    BillContent content;
    for (const Dish &dish : menu.dishes.all())
        content.lines.append({.id = 'L' + dish.id, .dishId = dish.id, .name = dish.name, .qty = 2, .price = dish.price, .taxRate = 5});
    // The payment is worked out from the lines, so they have to be in place before it.
    content.payments = {{"cash", computeTotals(content.lines, {}).total}};
    return content;
}

class BillTill {
public:
    // Returns what `work` returns, after waiting for its transaction.
    template <class F>
    auto run(F work) { return waitFor(database().transaction(work)); }
    AppDatabase &database() { return *providers.get<AppDatabase>(); }

    explicit BillTill(const QString &file, const QUrl &server = {})
    {
        providers.use(std::make_shared<Env>(Env{.server = server}));
        providers.use(std::make_shared<AppDatabase>(file));
        providers.use<SecureStore>(std::make_shared<MemorySecureStore>());
        const auto open = [](Tx &tx) {
            setValue(tx, "orders.series.R1", R"({"l":"A","n":0})");
            for (const QString &id : stockItems)
                saveItem(tx, "R1", {.id = id, .name = id, .unit = "kg"}, 100'000);
        };
        run(open);
        m_billing = providers.get<BillingService>();
    }
    Bill save()
    {
        const Restaurant restaurant{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
        return waitFor(m_billing->save(restaurant, m_menu, m_content, {"U1", "Asha"}, {.takesKot = true}));
    }

    Providers providers;

private:
    std::shared_ptr<BillingService> m_billing;
    // Members are made in the order they are declared, and the bill is made from the menu, so the
    // menu stays above it.
    const Menu m_menu = menuOfTen();
    const BillContent m_content = tenLines(m_menu);
};

// Dishes that are added by a code: scanned, typed, or on the label of a weighing scale.
#include "core/money/money.h"
#include "features/printing/kot_routing.h"
#include "features/selling/bill_flow.h"
#include "pages/counter/counter_controller.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"
#include "pages/hardware/open_drawer.h"

CodeMatch CounterController::match(const QString &code) const
{
    return matchCode(m_menu.menu(), code, m_hardware->valueOr({}).labelFormat());
}

// While the scanner is switched off its codes are still no keys of the page: Enter would save the bill.
void CounterController::scanned(const QString &code)
{
    if (!m_hardware->valueOr({}).scanner)
        return;
    const CodeMatch found = match(code);
    bool isNumber = false;
    code.toULongLong(&isNumber);
    if (std::holds_alternative<UnknownCode>(found) && !isNumber) {       // somebody types a dish's name as fast
        m_menu.find(code);
        if (!m_menu.shown().isEmpty())
            return addDish(0);
        m_menu.find({});
    }
    add(found);
}

void CounterController::add(const CodeMatch &match)
{
    if (const auto *found = std::get_if<DishCode>(&match))
        return launch(add(found->dish));
    if (const auto *unknown = std::get_if<UnknownCode>(&match)) {
        const bool hasFields = providers().get<UserInterface>()->isTouch();          // the desktop's form of a dish has none for codes
        const QString what = unknown->label ? "No dish has scale item code " + unknown->label->code + ". Set it on the dish " : "No dish has barcode " + unknown->code + ". Add it to the dish ";
        return showToast(this, what + (hasFields ? "in Menu." : "on a phone or tablet."), ToastKind::Error);
    }
    const auto &[dish, qty, price] = std::get<ScaleCode>(match);
    if (qty)
        return launch(addWeighed(this, dish, *qty));
    if (!dish.active)
        return showToast(this, dish.name + " is out of stock");
    BillLine line = lineForDish(dish, m_flow->restaurant(), {.price = price});
    line.unit.reset();                       // the price is that of the whole bag
    m_flow->add(line);
    showToast(this, "Added " + dish.name, ToastKind::Success);
}

// Its label says how much it is, but perhaps not which size, or what it costs today.
Task<> CounterController::addWeighed(QPointer<CounterController> page, Dish dish, double qty)
{
    if (co_await page->m_flow->addDish(dish, qty) && page)
        showToast(page, "Added " + dish.name + (dish.unit ? " · " + qtyText(qty) + ' ' + *dish.unit : QString()), ToastKind::Success);
}

void CounterController::addFromSearch(const QString &code)
{
    m_menu.find({});
    add(match(code));
}

// The first dish found, or without a search the bill is saved. A scanner may have typed there too.
void CounterController::submitSearch()
{
    const QString text = m_menu.search().trimmed();
    const CodeMatch found = match(text);
    bool isNumber = false;
    text.toULongLong(&isNumber);
    if (!std::holds_alternative<UnknownCode>(found) || (isNumber && m_menu.shown().isEmpty())) {
        addFromSearch(text);
    } else if (!text.isEmpty() && !m_menu.shown().isEmpty()) {
        addDish(0);
    } else {
        saveByEnter();
    }
}

void CounterController::addOnlyFound()
{
    const QString text = m_menu.search().trimmed();
    const CodeMatch found = match(text);
    if (!std::holds_alternative<UnknownCode>(found)) {
        addFromSearch(text);
    } else if (!text.isEmpty() && m_menu.shown().size() == 1) {
        addDish(0);
    }
}

bool CounterController::hasDrawer() const
{
    return m_flow && !m_flow->is<TableKot>() && drawerPrinter(m_printers->valueOr({}));
}

void CounterController::openDrawer()
{
    launch(openDrawerNow(this, m_restaurantId));
}

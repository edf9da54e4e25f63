/*
 * Runs the cart's page from prices to payment. A change of the cart goes to price(), which numbers
 * the request and starts a short timer; ask() then fetches a quote, and update() builds the rows
 * from it. The quote is kept with the goods it was made for, as the cart may move on meanwhile.
 * act() pays when the cart is priced and asks for prices again when it isn't. Who buys, and the
 * GST details, are kept in m_buyer, which the address sheet, the typed fields and the last order's
 * address all fill.
 */
#include "pages/shop/shop_cart_controller.h"
#include "core/countries/indian_states.h"
#include "core/widgets/qml_type.h"
#include "features/shop/shop_payments.h"
#include "pages/dialogs/dialog_form.h"
#include "pages/shop/pay_for_cart.h"
#include <QRegularExpression>

TILLORA_QML_TYPE("Tillora.Pages", ShopCartController)

using namespace std::chrono_literals;

static constexpr int gstinLength = 15;

ShopCartController::ShopCartController(QObject *parent) : ShopPageController(parent)
{
    m_soon.setSingleShot(true);
    connect(&m_soon, &QTimer::timeout, this, [this] { launch(ask(this)); });
}

void ShopCartController::start()
{
    ShopPageController::start();
    // Needed before loadAddress() is launched, which writes into it.
    m_buyer = providers().get<ShopBuyer>();
    connect(m_cart.get(), &ShopCart::changed, this, [this] { price(false); });
    price(true);
    launch(loadAddress(this));
    launch(tellLatePayment(this));
}

// Nobody should wonder whether what is still in the cart is paid.
Task<> ShopCartController::tellLatePayment(QPointer<ShopCartController> self)
{
    const auto shop = self->m_shop;
    const auto payments = self->providers().get<ShopPayments>();
    std::optional<ShopOrder> paid;
    try {
        co_await shop->ready();              // with the cart, from which its goods are taken
        if (shop->catalogue())
            paid = co_await payments->latePayment();
    } catch (const AppException &) {         // whoever pays asks again
    } catch (const JsonProblem &problem) {
        qWarning("An earlier payment of the shop: %s", problem.what());
    }
    // While a payment is under way here, its own sheet does the telling.
    if (!self || !paid || self->m_paying)
        co_return;
    // Marks the page as paying while the message is open, so canAct() lets no new payment begin
    // behind it.
    const auto paying = during(self, &ShopCartController::m_paying);
    co_await tellPaid(self.data(), *paid);
    if (self)
        emit self->placed(paid->id, QVariant::fromValue(*paid));
}

// A burst of taps asks once.
void ShopCartController::price(bool now)
{
    ++m_request;                             // what still comes is of an older cart
    m_pricing = !m_cart->goods().isEmpty();
    m_failed = false;
    if (m_pricing) {
        // Starting a running timer begins its time again: three taps 100 ms apart make one
        // request, 350 ms after the last.
        m_soon.start(now ? 0ms : 350ms);
    } else {
        m_soon.stop();
        // An empty cart is never asked about, so the old quote has to go here, or its sums would
        // stay on the page.
        m_quote.reset();
    }
    update();
}

void ShopCartController::retry()
{
    m_shop->open();                          // the cart may still be there alone
    price(true);
}

Task<> ShopCartController::ask(QPointer<ShopCartController> self)
{
    // Number and goods are noted before the wait, as both can change during it. If request 4 is
    // out and a tap makes it 5, the answer to 4 is dropped and m_pricing stays set for 5.
    const int request = self->m_request;
    const ShopGoods goods = self->m_cart->goods();
    const auto shop = self->providers().get<ShopRepository>();
    std::optional<ShopQuote> quote;
    try {
        quote = co_await shop->quote(goods);
    } catch (const AppException &) {
    } catch (const JsonProblem &problem) {
        qWarning("The prices of the shop's cart: %s", problem.what());
    }
    if (!self || request != self->m_request)
        co_return;
    self->m_pricing = false;
    // A failure keeps the earlier quote, so the rows stay while state() tells of the trouble.
    self->m_failed = !quote;
    if (quote) {
        self->m_quote = std::move(quote);
        self->m_priced = goods;
    }
    self->update();
}

ShopCartRow ShopCartController::rowOf(const ShopLine &line) const
{
    const ShopProduct *product = catalogue().product(line.productId);
    // Stands in for a product that the catalogue no longer has. Title, picture and prices come
    // from the quote's line, so the row can still be drawn.
    ShopProduct known;
    known.kind = ProductKind::Printer;
    if (product)
        known = *product;
    // Read from the cart and not from the quote, so a tap shows at once. The line's amount may
    // then lag: with 2 quoted and 3 in the cart it stays while new prices are on their way, and is
    // left empty if none are.
    const qint64 quantity = m_cart->goods().of(line.productId);
    const bool isOff = line.price < line.mrp;
    return {.id = line.productId, .kind = productKindCode(known.kind), .title = line.title, .picture = picture(line.imageUrl), .price = shopRupees(line.price),
            .before = isOff ? shopRupees(line.mrp) : QString(), .off = isOff ? QStringLiteral("%1% off").arg((line.mrp - line.price) * 100 / line.mrp) : QString(),
            .amount = quantity == line.quantity || m_pricing ? shopRupees(line.amount) : QString(), .problem = m_quote->problemOf(line.productId), .quantity = int(quantity),
            .canMore = quantity < known.most(), .single = known.kind == ProductKind::Combo};
}

void ShopCartController::update()
{
    std::vector<ShopCartRow> rows;
    // rowOf() reads m_quote without asking, so it needs one here. Goods taken out of the cart lose
    // their row right away, before the next quote.
    if (m_quote)
        for (const ShopLine &line : m_quote->lines)
            if (m_cart->goods().of(line.productId) > 0)
                rows.push_back(rowOf(line));
    m_rows.show(std::move(rows));
    ShopPageController::update();
}

QVariantList ShopCartController::gone() const
{
    QVariantList all;
    if (!m_quote)
        return all;
    for (const auto &[productId, problem] : m_quote->problems) {
        // A problem of goods that have a line is told in their row; one of goods already taken out
        // matters no more.
        if (std::ranges::count(m_quote->lines, productId, &ShopLine::productId) > 0 || m_cart->goods().of(productId) == 0)
            continue;
        const ShopProduct *product = catalogue().product(productId);
        all << QVariantMap{{"productId", productId}, {"text", (product ? product->title : QStringLiteral("An item")) + ": " + problem}};
    }
    return all;
}

QString ShopCartController::offer() const
{
    return m_quote && m_quote->sums.offerTitle && m_quote->sums.discount > 0 ? *m_quote->sums.offerTitle + " applied. You save " + shopRupees(m_quote->sums.discount) + " more." : QString();
}

QString ShopCartController::receiver() const
{
    return m_buyer->ship ? m_buyer->ship->name + QStringLiteral(" · ") + m_buyer->ship->phone : QString();
}

void ShopCartController::setWithGst(bool with)
{
    m_buyer->withGst = with;
    m_showsGstProblem = false;
    emit changed();
}

void ShopCartController::setGstin(const QString &typed)
{
    static const QRegularExpression others("[^0-9A-Z]");
    // Upper case comes first, because the pattern drops small letters: "27abc-1" becomes "27ABC1".
    // The cut comes last, so spaces and dashes don't use up the 15 places.
    m_buyer->gstin = typed.toUpper().remove(others).left(gstinLength);
    emit changed();
}

void ShopCartController::setLegalName(const QString &typed)
{
    m_buyer->legalName = typed;
    emit changed();
}

bool ShopCartController::hasGstin() const
{
    return isValidGstin(m_buyer->gstin);
}

QString ShopCartController::gstProblem() const
{
    if (!m_buyer->withGst)
        return {};
    return !hasGstin() ? QStringLiteral("Enter a valid GSTIN") : m_buyer->legalName.trimmed().isEmpty() ? QStringLiteral("Enter the business name") : QString();
}

QString ShopCartController::shownGstProblem() const
{
    // Nobody is told off while still typing: the complaint waits for all 15 characters or for a
    // try to pay.
    return m_showsGstProblem || m_buyer->gstin.size() == gstinLength ? gstProblem() : QString();
}

QVariantList ShopCartController::sums() const
{
    QVariantList rows;
    if (!m_quote)
        return rows;
    const ShopSums &sums = m_quote->sums;
    // Rows of nothing off are left out. An MRP of ₹1000 with a subtotal of ₹800 and an offer of
    // ₹50 gives "− ₹200" and "− ₹50", and no comeback row.
    const auto less = [&rows](const QString &text, qint64 paise) {
        if (paise > 0)
            rows << QVariantMap{{"text", text}, {"value", QStringLiteral("− ") + shopRupees(paise)}, {"good", true}};
    };
    rows << QVariantMap{{"text", "Price (MRP)"}, {"value", shopRupees(m_quote->mrpTotal)}, {"good", false}};
    less(QStringLiteral("Discount"), m_quote->mrpTotal - sums.subtotal);
    less(sums.offerTitle.value_or(QStringLiteral("Offer")), sums.discount);
    less(QStringLiteral("Your comeback offer"), sums.comebackOff);
    rows << QVariantMap{{"text", "Delivery"}, {"value", sums.shipping > 0 ? shopRupees(sums.shipping) : QStringLiteral("Free")}, {"good", sums.shipping <= 0}};
    return rows;
}

QString ShopCartController::saving() const
{
    // Delivery is added so that its cost doesn't eat into the saving: ₹1000 MRP and ₹40 delivery
    // against a total of ₹790 save ₹250.
    const qint64 saved = m_quote ? m_quote->mrpTotal + m_quote->sums.shipping - m_quote->sums.total : 0;
    return saved > 0 ? "You save " + shopRupees(saved) + " on this order" : QString();
}

QString ShopCartController::state() const
{
    if (m_pricing)
        return QStringLiteral("Updating…");
    if (!isPriced())
        return QStringLiteral("Couldn’t get prices. Check the internet.");
    return m_shop->catalogue() && !m_shop->catalogue()->paymentsReady ? QStringLiteral("Payments are paused") : QStringLiteral("UPI, cards, net banking");
}

QString ShopCartController::action() const
{
    return m_paying ? QStringLiteral("Opening…") : m_pricing || isPriced() ? QStringLiteral("Pay now") : QStringLiteral("Try again");
}

bool ShopCartController::canAct() const
{
    if (!m_quote || m_pricing || m_paying)
        return false;
    // Without current prices the button stays usable, as act() then asks for them. With them it
    // takes at least one line, and payments that aren't known to be paused.
    return !isPriced() || (!m_quote->lines.isEmpty() && (!m_shop->catalogue() || m_shop->catalogue()->paymentsReady));
}

void ShopCartController::act()
{
    if (!canAct())
        return;
    if (isPriced())
        launch(pay(this));
    else
        price(true);
}

Task<> ShopCartController::loadAddress(QPointer<ShopCartController> self)
{
    const auto shop = self->providers().get<ShopRepository>();
    ShopAddress last;
    try {
        last = co_await shop->lastAddress();
    } catch (const AppException &) {         // it can be typed
        co_return;
    }
    if (!self)
        co_return;
    // The answer may come after the person has filled something in, so it goes just where nothing
    // is yet.
    if (!self->m_buyer->ship)
        self->m_buyer->ship = last.ship;
    // Number and name are taken together, so that the name of one business doesn't end up beside
    // the number of another.
    if (last.gstin && self->m_buyer->gstin.isEmpty()) {
        self->m_buyer->gstin = *last.gstin;
        self->m_buyer->legalName = last.legalName.value_or(QString());
        self->m_buyer->withGst = true;
    }
    emit self->changed();
}

void ShopCartController::editAddress()
{
    launch(askForAddress(this));
}

Task<> ShopCartController::askForAddress(QPointer<ShopCartController> self)
{
    // An invalid variant tells ShopAddressForm that there is no earlier address, and it starts
    // from the owner's own details.
    const QVariant before = self->m_buyer->ship ? QVariant::fromValue(*self->m_buyer->ship) : QVariant();
    const QVariant typed = co_await askForRecord(self, QStringLiteral("ShopAddressSheet"), {{"restaurantId", self->m_restaurantId}, {"address", before}});
    // A sheet closed without an answer leaves the address as it was.
    if (!self || !typed.isValid())
        co_return;
    self->m_buyer->ship = typed.value<ShipTo>();
    emit self->changed();
}

Task<> ShopCartController::pay(QPointer<ShopCartController> self)
{
    // Held until the coroutine ends, so the address sheet and the payment both count as paying.
    const auto paying = during(self, &ShopCartController::m_paying);
    if (!self->m_buyer->ship)
        co_await askForAddress(self);
    // All asked after the wait: the page may be gone, the address sheet closed without an answer,
    // or the cart changed so that its prices no longer fit.
    if (!self || !self->m_buyer->ship || !self->isPriced())
        co_return;
    if (!self->gstProblem().isEmpty()) {
        self->m_showsGstProblem = true;
        emit self->changed();
        emit self->complained();
        co_return;
    }
    // isPriced() held just above with no wait in between, so goods and total belong together.
    ShopPurchase purchase{.goods = self->m_cart->goods(), .expectTotal = self->m_quote->sums.total, .ship = *self->m_buyer->ship};
    // With GST switched off, the typed details stay in m_buyer but don't go with the order.
    if (self->m_buyer->withGst) {
        purchase.gstin = self->m_buyer->gstin;
        purchase.legalName = self->m_buyer->legalName.trimmed();
    }
    const auto order = co_await payForCart(self.data(), std::move(purchase));
    if (!self)
        co_return;
    // Without a paid order the page stays, and a fresh quote is fetched before another try.
    if (order)
        emit self->placed(order->id, QVariant::fromValue(*order));
    else
        self->price(true);
}

#include "moc_shop_cart_controller.cpp"

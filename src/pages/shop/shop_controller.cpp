/*
 * Turns the shop's catalogue and the cart into what the page shows: offers, kinds to choose from,
 * product rows and a total. Offers, kinds and total are worked out afresh at each read, while the
 * rows are kept in m_rows and rebuilt by update(). The chosen kind is kept as it was set and
 * checked against the catalogue when it is read.
 */
#include "pages/shop/shop_controller.h"
#include "core/widgets/qml_type.h"

TILLORA_QML_TYPE("Tillora.Pages", ShopController)

QVariantMap shopOfferShown(const ShopOffer &offer, const QString &picture, qint64 now)
{
    // An offer without a body gets its text made here, and that text alone is followed by "No code
    // needed." in the detail. The end goes behind the kind, but in front of the brief.
    const QString brief = offer.body.isEmpty() ? offerText(offer) + " at checkout" : offer.body, ends = endsText(offer.endsAt, now);
    const QString kind = offer.welcome ? QStringLiteral("WELCOME OFFER") : QStringLiteral("OFFER"), until = ends.isEmpty() ? QString() : QStringLiteral(" · ") + ends;
    return {{"id", offer.id}, {"kind", kind + until}, {"title", offer.title}, {"detail", offer.body.isEmpty() ? brief + ". No code needed." : brief}, {"brief", ends.isEmpty() ? brief : ends + QStringLiteral(" · ") + brief},
            {"welcome", offer.welcome}, {"picture", picture}};
}

// A till runs for weeks: what it knows shows at once, and then what is new.
void ShopController::start()
{
    // Has to be read before the base class starts, so that it tells what was known before this
    // page, whatever that call changes.
    const bool isKnown = providers().get<Shop>()->catalogue().has_value();
    ShopPageController::start();
    if (isKnown)
        refresh();
}

QVariantList ShopController::offers() const
{
    QVariantList shown;
    for (const ShopOffer &offer : catalogue().liveOffers(now()))
        shown << shopOfferShown(offer, picture(offer.imageUrl), now());
    return shown;
}

QVariantList ShopController::kinds() const
{
    QVariantList shown{QVariantMap{{"value", ""}, {"text", "All"}}};
    // The order here is the order on the page. A kind without a product is left out, so no choice
    // leads to an empty list.
    for (const ProductKind kind : {ProductKind::Printer, ProductKind::Paper, ProductKind::Combo, ProductKind::Accessory})
        if (std::ranges::count(catalogue().products, kind, &ShopProduct::kind) > 0)
            shown << QVariantMap{{"value", productKindCode(kind)}, {"text", productKindLabel(kind)}};
    // "All" counts too: one kind makes two entries and gives nothing to choose, two kinds make
    // three and are shown.
    return shown.size() > 2 ? shown : QVariantList();
}

QString ShopController::kind() const
{
    const QVariantList all = kinds();
    // A new catalogue may have lost the chosen kind; then this says all, but m_kind stays, so the
    // choice holds again once the kind is back.
    return std::ranges::any_of(all, [this](const QVariant &each) { return each.toMap()["value"] == m_kind; }) ? m_kind : QString();
}

void ShopController::setKind(const QString &kind)
{
    m_kind = kind;
    update();
}

QString ShopController::total() const
{
    qint64 sum = 0;
    // Products that the catalogue no longer has add nothing: two at 500 and one unknown make 1000.
    if (m_cart)
        for (const ShopItem &item : m_cart->goods().items)
            if (const ShopProduct *product = catalogue().product(item.productId))
                sum += item.quantity * product->price;
    return shopRupees(sum);
}

void ShopController::add(const QString &productId)
{
    if (const ShopProduct *product = catalogue().product(productId))
        m_cart->add(*product);
}

void ShopController::openOffer(const QString &offerId)
{
    const auto &offers = catalogue().offers;
    const auto offer = std::ranges::find(offers, offerId, &ShopOffer::id);
    // Stays silent unless the offer names exactly one product and the catalogue still has it,
    // since the signal carries a single id.
    if (offer != offers.end() && offer->products && offer->products->size() == 1 && catalogue().product(offer->products->first()))
        emit productWanted(offer->products->first());
}

std::pair<QString, bool> ShopController::hintFor(const ShopProduct &product) const
{
    // The first that applies wins: comeback, low stock, buyers, then the best offer. Only low
    // stock sets the second value, which becomes the row's warns.
    if (const auto comeback = catalogue().comebackFor(product.id, now()))
        return {shopRupees(comeback->amount) + " off just for you", false};
    if (product.isLow())
        return {QStringLiteral("Only %1 left").arg(*product.stock), true};
    if (product.buyers >= 1)
        return {QStringLiteral("Bought by %1 restaurants").arg(product.buyers), false};
    const auto offer = catalogue().bestOffer(product, now());
    return {offer ? offerText(*offer) + " at checkout" : QString(), false};
}

ShopProductRow ShopController::rowOf(const ShopProduct &product) const
{
    const auto [hint, warns] = hintFor(product);
    const qint64 quantity = m_cart->goods().of(product.id);
    // With most() at 5, a quantity of 4 can still grow and 5 can't. A product that is out of stock
    // isn't shown as trending.
    return {.id = product.id, .kind = productKindCode(product.kind), .title = product.title, .picture = picture(product.cover()), .price = shopRupees(product.price),
            .before = product.price < product.mrp ? shopRupees(product.mrp) : QString(), .off = product.off >= 1 ? QStringLiteral("%1% OFF").arg(product.off) : QString(),
            .badge = product.badge.value_or(QString()), .hint = hint, .warns = warns, .trending = product.trending && product.inStock, .inStock = product.inStock,
            .canMore = quantity < product.most(), .quantity = int(quantity)};
}

void ShopController::update()
{
    // Uses kind(), not m_kind, so a kind that is gone shows all products instead of none. The rows
    // are replaced before the base class's update(), as isEmpty() reads them.
    const QString kind = this->kind();
    std::vector<ShopProductRow> rows;
    for (const ShopProduct &product : catalogue().products)
        if (kind.isEmpty() || productKindCode(product.kind) == kind)
            rows.push_back(rowOf(product));
    m_rows.show(std::move(rows));
    ShopPageController::update();
}

#include "moc_shop_controller.cpp"

/*
 * Reads the server's JSON into products, offers, comebacks and a cart, and answers what screens
 * ask of them: which offers hold at a given time, how a discount or its end reads, how a
 * description splits into blocks. Times are passed in as milliseconds and amounts are in paise.
 * The lookups work on the lists in the order in which they were read.
 */
#include "features/shop/shop_catalogue.h"
#include "core/enum_names.h"
#include "core/env.h"
#include "core/money/money.h"
#include "features/account/account.h"
#include "features/shop/shop_reading.h"

// Each table is indexed by ProductKind, so all three must keep the order of the enum.
static constexpr EnumNames<ProductKind, 4> kindCodes{{"printer", "paper", "combo", "accessory"}}, kindLabels{{"Printers", "Paper rolls", "Combos", "Accessories"}},
    kindNames{{"Printer", "Paper roll", "Combo", "Accessory"}};

ProductKind productKindOf(const std::optional<QString> &code)
{
    // A missing or unknown code becomes an accessory, so a kind that is new on the server still
    // has a place.
    return kindCodes.find(code.value_or(QString())).value_or(ProductKind::Accessory);
}

QString productKindCode(ProductKind kind) { return kindCodes[kind]; }
QString productKindLabel(ProductKind kind) { return kindLabels[kind]; }
QString productKindName(ProductKind kind) { return kindNames[kind]; }

ShopProduct ShopProduct::fromJson(const JsonObject &json)
{
    // Only id and title are read as needed; the other fields have a fallback, such as 10 for
    // maxQty, or stay without a value.
    ShopProduct product{.id = needText(json, "id"),
                        .kind = productKindOf(textAt(json, "kind")),
                        .title = needText(json, "title"),
                        .subtitle = filledText(json, "subtitle"),
                        .description = maybeText(json, "description").value_or(QString()),
                        .highlights = filledTexts(maybeList(json, "highlights")),
                        .specs = {},
                        .imageUrls = filledTexts(maybeList(json, "imageUrls")),
                        .mrp = wholeOrNone(json, "mrp"),
                        .price = wholeOrNone(json, "price"),
                        .off = wholeOrNone(json, "off"),
                        .inStock = isNotFalse(json, "inStock"),
                        .stock = maybeWhole(json, "stock"),
                        .maxQty = maybeWhole(json, "maxQty").value_or(10),
                        .badge = filledText(json, "badge"),
                        .buyers = wholeOrNone(json, "buyers"),
                        .trending = isTrue(json, "trending")};
    // A spec counts only as a list of exactly two, label and value; others are skipped.
    for (const Json &spec : maybeList(json, "specs"))
        if (const JsonArray &pair = elementsOf(&spec); pair.size() == 2)
            product.specs.append({anyText(&pair[0]), anyText(&pair[1])});
    if (product.maxQty < 1)                  // nobody can order one
        product.inStock = false;
    return product;
}

ShopOffer ShopOffer::fromJson(const JsonObject &json)
{
    // A missing list is kept apart from an empty one: the first gives no value, the second an
    // empty list.
    const JsonArray *products = arrayAt(json, "products");
    return {.id = needText(json, "id"),
            .welcome = textAt(json, "kind") == u"welcome",
            .title = needText(json, "title"),
            .body = maybeText(json, "body").value_or(QString()),
            .imageUrl = filledText(json, "imageUrl"),
            .percent = textAt(json, "discType") == u"pct",
            .discValue = wholeOrNone(json, "discValue"),
            .maxDisc = maybeWhole(json, "maxDisc"),
            .minOrder = wholeOrNone(json, "minOrder"),
            .products = products ? std::optional(filledTexts(*products)) : std::nullopt,
            .onCounter = isNotFalse(json, "onCounter"),
            .endsAt = wholeAt(json, "endsAt")};
}

QString offerText(const ShopOffer &offer)
{
    // discValue has two meanings: paise here, a percentage below. A percentage of 10 with a
    // maxDisc of 20000 reads "10% off up to" and that sum in rupees.
    if (!offer.percent)
        return shopRupees(offer.discValue) + " off";
    return QStringLiteral("%1% off").arg(offer.discValue) + (offer.maxDisc ? " up to " + shopRupees(*offer.maxDisc) : QString());
}

QString endsText(std::optional<qint64> endsAt, qint64 now)
{
    constexpr qint64 hour = 3'600'000, day = 24 * hour;
    // An offer without an end has no text, nor has one that is over. At the very moment of its end
    // it still reads "Ends soon".
    if (!endsAt || *endsAt < now)
        return {};
    const qint64 left = *endsAt - now;
    // Division rounds down: 71 hours left give "Ends in 2 days", 47 hours give "Ends in 47 h", and
    // 59 minutes "Ends soon". Days start at two, so "1 days" can't appear.
    return left >= 2 * day ? QStringLiteral("Ends in %1 days").arg(left / day) : left >= hour ? QStringLiteral("Ends in %1 h").arg(left / hour) : QStringLiteral("Ends soon");
}

ShopComeback ShopComeback::fromJson(const JsonObject &json)
{
    return {.id = anyText(memberOf(json, "id")), .productId = anyText(memberOf(json, "pid")), .amount = wholeOrNone(json, "amount"), .expiresAt = wholeAt(json, "expiresAt").value_or(0)};
}

ShopCatalogue ShopCatalogue::fromJson(const JsonObject &json)
{
    // This cart is only the server's copy. Shop::load() hands it to ShopCart::restore(), which may
    // prefer its own.
    return {.products = readableRecords<ShopProduct>(json, "products"),
            .offers = readableRecords<ShopOffer>(json, "offers"),
            .comebacks = readableRecords<ShopComeback>(json, "comebacks"),
            .cart = ShopGoods::fromJson(elementsOf(memberOf(json, "cart"))),
            .openOrders = wholeOrNone(json, "openOrders"),
            .paymentsReady = isNotFalse(json, "paymentsReady")};
}

const ShopProduct *ShopCatalogue::product(const QString &id) const
{
    // The pointer leads into this catalogue's list and is void once a refresh replaces the
    // catalogue.
    const auto found = std::ranges::find(products, id, &ShopProduct::id);
    return found == products.end() ? nullptr : &*found;
}

std::optional<ShopComeback> ShopCatalogue::comebackFor(const QString &productId, qint64 now) const
{
    const auto found = std::ranges::find_if(comebacks, [&](const ShopComeback &each) { return each.productId == productId && each.isLive(now); });
    return found == comebacks.end() ? std::nullopt : std::optional(*found);
}

QList<ShopOffer> ShopCatalogue::liveOffers(qint64 now) const
{
    QList<ShopOffer> live = offers;
    live.removeIf([now](const ShopOffer &offer) { return offer.isOver(now); });
    return live;
}

std::optional<ShopOffer> ShopCatalogue::bestOffer(const ShopProduct &product, qint64 now) const
{
    // Takes the first offer that fits and compares no discounts, so the order of the list decides.
    // minOrder is held against the price of a single piece.
    const auto found = std::ranges::find_if(offers, [&](const ShopOffer &offer) { return !offer.isOver(now) && offer.isFor(product.id) && offer.minOrder <= product.price; });
    return found == offers.end() ? std::nullopt : std::optional(*found);
}

QString shopRupees(qint64 paise)
{
    return inr(paise, QStringLiteral("₹"));
}

// Joins neighbouring lines into a paragraph and makes each marked line a block of its own, with
// true for a list item. "Fast", "quiet", "- 58 mm" on three lines give the paragraph "Fast quiet"
// and the item "58 mm".
QList<DescriptionBlock> descriptionBlocks(const QString &text)
{
    QList<DescriptionBlock> blocks;
    QStringList paragraph;
    const auto endParagraph = [&] {
        // Nothing is added for an empty paragraph, so several blank lines in a row leave no empty
        // blocks.
        if (!paragraph.isEmpty())
            blocks.append({false, paragraph.join(' ')});
        paragraph.clear();
    };
    for (const QString &each : text.split('\n')) {
        const QString line = each.trimmed();
        // The line is already trimmed, so a lone "-" has no space after it and counts as paragraph
        // text. Each marker is two characters long, which mid(2) relies on.
        if (line.startsWith("- ") || line.startsWith(QStringLiteral("• ")) || line.startsWith("* ")) {
            // Closes the text before the item first, or the blocks would come out of order.
            endParagraph();
            blocks.append({true, line.mid(2).trimmed()});
        } else if (line.isEmpty()) {
            endParagraph();
        } else {
            paragraph << line;
        }
    }
    // The last paragraph may have no blank line or item after it to close it.
    endParagraph();
    return blocks;
}

bool shopShownFor(const Restaurant &restaurant)
{
    return restaurant.isOwner() && !restaurant.agent;
}

QString shopPicture(const Env &env, const QString &url)
{
    const QUrl address(url);
    // The authority includes the port, so another port on the same host isn't ours. This lets a
    // server on plain http show its own pictures, while http from elsewhere, or an address without
    // a scheme, gives an empty text.
    const bool isOurs = address.scheme() == env.server.scheme() && address.authority() == env.server.authority();
    return isOurs || address.scheme() == u"https" ? url : QString();
}

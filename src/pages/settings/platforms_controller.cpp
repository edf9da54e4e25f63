/*
 * Lists the delivery platforms of a restaurant with what each owes, and edits the terms of one.
 * PlatformsController rebuilds its rows in update() from the restaurant and the followed money
 * accounts; the debt of a platform is the balance of the account that it names. PlatformForm keeps
 * the terms as typed text in its draft, and terms() parses that text afresh for the price example,
 * the fee line, the payout and the saving. Both read at the start whether the device is a touch
 * one, as the phone and the desktop differ in what they offer and how they word it.
 */
#include "pages/settings/platforms_controller.h"
#include "core/initials.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/billing/platform_fees.h"
#include "features/billing/platform_setup.h"
#include "features/data/live_records.h"
#include "features/setup/platform_store.h"
#include "pages/shell/user_interface.h"
#include "pages/widgets/brand.h"
#include <cmath>

TILLORA_QML_TYPE("Tillora.Pages", PlatformsController)
TILLORA_QML_TYPE("Tillora.Pages", PlatformForm)

namespace {

const QString dot = QStringLiteral(" · ");

// Case and outer spaces don't count, so "abc " and "ABC" are the same name.
bool isNamed(const DeliveryPlatform &platform, const QString &name)
{
    return platform.name.trimmed().compare(name.trimmed(), Qt::CaseInsensitive) == 0;
}

// Those that a phone offers. One takes no commission, and its terms are for the person to enter.
std::vector<DeliveryPlatform> knownPlatforms()
{
    // No existing platforms are passed, unlike in the desktop's call in suggestions(): a phone
    // also lists those already added, and marks them as done.
    std::vector<DeliveryPlatform> known = suggestedPlatforms({});
    known.push_back({.id = {}, .name = QStringLiteral("ONDC")});
    return known;
}

// The way back from terms(): numbers become the text that the form edits. A fixed fee of 0 becomes
// an empty field.
PlatformDraft draftOf(const DeliveryPlatform &platform)
{
    const PlatformTerms &terms = platform.terms;
    return {.name = platform.name,
            .commission = platformNumText(terms.commission),
            .fixed = terms.fixed != 0 ? paiseText(terms.fixed) : QString(),
            .gateway = platformNumText(terms.gateway),
            .feeGst = platformNumText(terms.feeGst),
            .tds = platformNumText(terms.tds),
            .markup = platformNumText(terms.markup),
            .paysGst = terms.platformPaysGst,
            .hidden = platform.hidden};
}

// The pointer leads into the given vector, so that vector must outlive it and stay unchanged. An
// id that isn't there gives null.
const DeliveryPlatform *platformWith(const std::vector<DeliveryPlatform> &platforms, const QString &id)
{
    const auto found = std::ranges::find(platforms, id, &DeliveryPlatform::id);
    return found == platforms.end() ? nullptr : &*found;
}

}

void PlatformsController::start()
{
    m_isTouch = providers().get<UserInterface>()->isTouch();
    followRestaurant();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    // Comes last, because the rows depend on the touch flag, and their debts on the followed
    // accounts.
    update();
}

void PlatformsController::update()
{
    const Restaurant *now = restaurant();
    // Without a restaurant the rows stay as they were.
    if (!now)
        return;
    m_platforms = platformsOf(*now);
    const QString symbol = currencySymbol(now->currencyCode());
    std::vector<PlatformRow> rows;
    for (const DeliveryPlatform &platform : m_platforms)
        rows.push_back({.id = platform.id, .name = platform.name, .initials = initialsOf(platform.name), .brand = brandColour(platform.name),
                        .terms = m_isTouch ? platformShortTerms(platform, symbol) : platformTermsLine(platform, symbol), .owed = money(owedBy(platform)), .hidden = platform.hidden});
    m_rows.show(std::move(rows));
    // Called after the new platforms and rows are in place, so whoever reads them from here on
    // finds both up to date.
    RestaurantPage::update();
}

QVariantList PlatformsController::suggestions() const
{
    QVariantList list;
    for (const DeliveryPlatform &known : m_isTouch ? knownPlatforms() : suggestedPlatforms(m_platforms)) {
        const bool isThere = std::ranges::any_of(m_platforms, [&](const DeliveryPlatform &platform) { return isNamed(platform, known.name); });
        const QString terms = known.terms.commission == 0 ? QStringLiteral("Enter your terms")
                            : platformPct(known.terms.commission) + " commission · " + platformPct(known.terms.gateway) + " gateway";
        // On a phone "Already added" goes before the terms, and a commission of 0 asks for terms
        // instead of showing 0%.
        const QString detail = !m_isTouch ? "Commission " + platformPct(known.terms.commission) + " · tap to set up" : isThere ? QStringLiteral("Already added") : terms;
        list << QVariantMap{{"name", known.name}, {"detail", detail}, {"initials", initialsOf(known.name)}, {"brand", brandColour(known.name)}, {"done", isThere}};
    }
    return list;
}

qint64 PlatformsController::owedBy(const DeliveryPlatform &platform) const
{
    // A platform without an account, or whose account isn't among those followed, owes nothing.
    const MoneyAccount *account = platform.accountId ? m_accounts->find(*platform.accountId) : nullptr;
    return account ? account->balance : 0;
}

QString PlatformsController::owed() const
{
    // A negative balance isn't set off against the others: balances of 50000 and -20000 add up to
    // 50000.
    qint64 sum = 0;
    for (const DeliveryPlatform &platform : m_platforms)
        sum += std::max(0LL, owedBy(platform));
    return money(sum);
}

QString PlatformsController::owedBy() const
{
    const auto count = std::ranges::count_if(m_platforms, [this](const DeliveryPlatform &platform) { return owedBy(platform) > 0; });
    return count == 0 ? QStringLiteral("Nothing waiting for a payout")
                      : QStringLiteral("From %1 platform%2, not yet paid out").arg(count).arg(count == 1 ? "" : "s");
}

QString PlatformsController::payoutAccount() const
{
    // Among equals the first is taken, so if all balances are 0 this is still the account of the
    // first platform. An empty list gives end(), which must be tested before it is read.
    const auto most = std::ranges::max_element(m_platforms, {}, [this](const DeliveryPlatform &platform) { return owedBy(platform); });
    return most == m_platforms.end() || !can("accounts") ? QString() : most->accountId.value_or(QString());
}

bool PlatformsController::has(const QString &platformId) const
{
    return platformWith(m_platforms, platformId);
}

void PlatformForm::start()
{
    m_isTouch = providers().get<UserInterface>()->isTouch();
    const std::vector<DeliveryPlatform> platforms = restaurant() ? platformsOf(*restaurant()) : std::vector<DeliveryPlatform>();
    // A stored platform goes before a suggestion. With neither, the form keeps the defaults of
    // PlatformDraft, such as 18 for feeGst and 1 for tds.
    if (const DeliveryPlatform *platform = platformWith(platforms, m_platformId))
        open(draftOf(*platform));
    else if (!m_suggestion.isEmpty())
        choose(m_suggestion);
    followRestaurant();
}

void PlatformForm::choose(const QString &name)
{
    const std::vector<DeliveryPlatform> known = knownPlatforms();
    const auto found = std::ranges::find_if(known, [&](const DeliveryPlatform &platform) { return isNamed(platform, name); });
    const PlatformTerms usual = found == known.end() ? PlatformTerms() : found->terms;
    // Must be asked before the draft is filled, or the choice itself would count as something
    // typed.
    const bool wasTyped = isUnsaved();
    m_draft.name = name.trimmed();
    m_draft.commission = platformNumText(usual.commission);
    m_draft.gateway = platformNumText(usual.gateway);
    // A phone leaves the TDS field as it is. The fixed fee, the GST on fees and the markup are
    // left alone on both.
    if (!m_isTouch)
        m_draft.tds = platformNumText(usual.tds);
    // If nothing had been typed, the filled draft becomes the starting state, so that a choice
    // alone doesn't leave the form unsaved.
    if (!wasTyped)
        m_opened = m_draft;
    complain("name");
}

void PlatformForm::step(const QString &field, int by)
{
    // Reads the field by its name through the meta-object, so one method serves all the
    // percentages. Text that can't be read counts as 0, and the result is kept within 0 and 100:
    // 99.5 stepped by 1 gives 100, and 0 stepped by -1 stays 0.
    const double now = parsePlatformPct(m_draft.staticMetaObject.property(m_draft.staticMetaObject.indexOfProperty(qPrintable(field))).readOnGadget(&m_draft).toString()).value_or(0);
    set(field, platformNumText(std::clamp(now + by, 0.0, 100.0)));
}

QString PlatformForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()) : QString();
}

PlatformTerms PlatformForm::terms() const
{
    // Falling back to 0 keeps the examples working while a number is half typed; check() is what
    // reports an unreadable percentage.
    const auto percent = [](const QString &text) { return parsePlatformPct(text).value_or(0); };
    return {.commission = percent(m_draft.commission), .fixed = parsePaise(m_draft.fixed).value_or(0), .gateway = percent(m_draft.gateway), .feeGst = percent(m_draft.feeGst),
            .tds = percent(m_draft.tds), .markup = percent(m_draft.markup), .platformPaysGst = m_draft.paysGst};
}

QString PlatformForm::priceExample() const
{
    const PlatformTerms now = terms();
    // The price is in paise, so 20000 is a dish of ₹200. With a markup of 5 the text ends in ₹210.
    return now.markup == 0 ? QStringLiteral("Same as your menu") : money(20000) + QStringLiteral(" dish → ") + money(BillPlatform{.id = {}, .name = {}, .terms = now}.markUp(20000));
}

QString PlatformForm::feesText() const
{
    const PlatformTerms now = terms();
    return QStringList{"Gateway " + platformPct(now.gateway), "GST on fees " + platformPct(now.feeGst), "TDS " + platformPct(now.tds),
                       now.fixed != 0 ? money(now.fixed) + "/order" : QStringLiteral("no fixed fee")}.join(dot);
}

QVariantMap PlatformForm::payout() const
{
    // The sample order in paise: one dish of 50000 and its 5% tax of 2500 make 52500.
    constexpr qint64 total = 52500;
    const BillLine line{.id = "1", .dishId = {}, .name = {}, .qty = 1, .price = 50000, .taxRate = 5};
    const PlatformFees fees = feesOn(terms(), {line}, {}, total);
    QVariantList parts;
    // A loss gives "You" a share of 0, while "amount" below keeps the negative sum. A part of
    // 39375 out of 52500 shows as 75% with a share of 0.75. Each percentage is rounded by itself,
    // so the three need not add up to 100.
    for (const auto &[text, part] : {std::pair("You", std::max(0LL, fees.payout)), std::pair("Fees", fees.commission + fees.fixed + fees.gateway + fees.gstOnFees),
                                     std::pair("GST & TDS", fees.tds + fees.gstKept)})
        parts << QVariantMap{{"text", QStringLiteral("%1 %2%").arg(text).arg(qRound64(double(part) * 100 / total))}, {"share", double(part) / total}};
    return {{"total", money(total)}, {"amount", money(fees.payout)}, {"isLoss", fees.payout < 0}, {"parts", parts}};
}

// On the desktop two apps may have one name.
QString PlatformForm::nameProblem(const QString &name) const
{
    const QString text = name.trimmed();
    if (text.isEmpty())
        return QStringLiteral("Enter a name");
    if (text.size() > 40)
        return QStringLiteral("At most 40 characters");
    // An empty list on the desktop switches the search for duplicates off.
    const std::vector<DeliveryPlatform> platforms = m_isTouch && restaurant() ? platformsOf(*restaurant()) : std::vector<DeliveryPlatform>();
    // The platform being edited is left out, or it could not be saved under its own name.
    const bool isTaken = std::ranges::any_of(platforms, [&](const DeliveryPlatform &other) { return other.id != m_platformId && isNamed(other, text); });
    return isTaken ? text + " is already added" : QString();
}

PlatformForm::Errors PlatformForm::check() const
{
    Errors errors;
    if (const QString problem = nameProblem(m_draft.name); !problem.isEmpty())
        errors << std::pair("name", problem);
    // All five share one message under "commission", so an unreadable TDS is reported there too.
    const QString percentages[] = {m_draft.commission, m_draft.gateway, m_draft.feeGst, m_draft.tds, m_draft.markup};
    if (!std::ranges::all_of(percentages, [](const QString &text) { return parsePlatformPct(text).has_value(); }))
        errors << std::pair("commission", "Percentages are between 0 and 100");
    return errors;
}

Task<QVariant> PlatformForm::store(PlatformDraft draft)
{
    // Looked up again at the time of saving, so what this form doesn't edit, such as the account
    // and the sort order, is kept as it is now.
    const std::vector<DeliveryPlatform> platforms = platformsOf(*restaurant());
    const DeliveryPlatform *before = platformWith(platforms, m_platformId);
    // A platform that was opened by its id but is no longer there must not come back as a new one.
    // An empty id is a new platform and passes.
    if (!before && !m_platformId.isEmpty())
        throw ValidationException(m_opened.name + " was deleted on another device.");
    // A new one is sorted by ten times the number of those there: with three platforms it gets 30.
    DeliveryPlatform platform = before ? *before : DeliveryPlatform{.id = {}, .name = {}, .sort = 10 * qint64(platforms.size())};
    platform.name = draft.name.trimmed();
    platform.terms = terms();
    platform.hidden = draft.hidden;
    co_return QVariant::fromValue(co_await savePlatform(providers(), m_restaurantId, platform));
}

void PlatformForm::stored(const QVariant &result)
{
    showToast(this, result.value<DeliveryPlatform>().name + (m_platformId.isEmpty() ? " added" : " saved"), ToastKind::Success);
    FormOf::stored(result);
}

Confirmation PlatformForm::removal() const
{
    // Uses the name that the form was opened with, not one that has been typed but not saved.
    return {.title = "Delete " + m_opened.name + '?',
            .message = "Old bills keep their " + m_opened.name + " details, and its money account stays in Accounts. New Delivery bills will not offer it.",
            .confirmLabel = "Delete", .danger = true};
}

// Hands on the task of deletePlatform() and is no coroutine itself, which the attribute tells
// Clang.
[[clang::coro_wrapper]] Task<> PlatformForm::erase()
{
    return deletePlatform(providers(), m_restaurantId, m_platformId);
}

#include "moc_platforms_controller.cpp"

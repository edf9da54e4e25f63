/*
 * Reads a restaurant's billing settings into a draft for forms, and works out what the edited
 * draft changes. BillingDraft::of fills the draft; billingSettingsPatch later sets it against the
 * stored settings and against the usual values, which are what BillingDraft::of gives for an empty
 * Restaurant. Changes gathers the differences under paths such as "bl.cc". Both sides are first
 * brought into one form, with null for the usual value, so a setting stored at its usual value
 * counts the same as one that isn't stored. The last functions word the numbering of bills for
 * forms.
 */
#include "features/setup/billing_draft.h"
#include "features/account/restaurant_profile.h"
#include <QLocale>

namespace {

// As an integer where it is one.
Json storedAt(const JsonObject &settings, std::string_view path)
{
    // Splits "bl.cc" into the group "bl" and its member "cc". A missing member comes back as null,
    // the same as a setting that was never made.
    const size_t dot = path.find('.');
    const Json *value = memberOf(groupAt(settings, path.substr(0, dot)), path.substr(dot + 1));
    const auto number = value ? numberOf(*value) : std::nullopt;
    return number ? wholeOrReal(*number) : value ? Json(*value) : Json();
}

// Puts together what differs. Null stands for the usual value.
class Changes {
public:
    // Keeps a reference to the settings, so they must outlive this object.
    explicit Changes(const JsonObject &settings) : m_settings(settings) {}

    void set(std::string_view path, const Json &value, const Json &usual)
    {
        // The wanted and the stored value each turn into null when they equal the usual one. With
        // a usual of 0, nothing stored and 1 wanted enter 1; 1 stored and 0 wanted enter null,
        // which takes the setting out; 0 stored and 0 wanted enter nothing.
        const Json stored = storedAt(m_settings, path);
        compare(path, value == usual ? Json() : value, stored == usual ? Json() : stored);
    }
    void set(std::string_view path, const QString &text, const QString &usual) { set(path, Json(jsonText(text)), Json(jsonText(usual))); }
    // Switches are compared and stored as the numbers 1 and 0, not as true and false.
    void turn(std::string_view path, bool isOn, bool usual) { set(path, Json(int(isOn)), Json(int(usual))); }

    // For values that the caller has already brought into their form, with null for the usual one.
    // Equal values enter nothing, which is what keeps the patch empty when nothing was edited.
    void compare(std::string_view path, const Json &wanted, const Json &stored)
    {
        if (wanted != stored)
            m_patch[path] = wanted;
    }
    JsonObject patch() const { return m_patch; }

private:
    const JsonObject &m_settings;
    JsonObject m_patch;
};

QString presetsText(const QString &typed)
{
    // "Less spicy, , No|onion" becomes "Less spicy|No onion": empty parts fall out, and a typed |
    // turns into a space because | separates the presets once they are joined.
    QStringList presets;
    for (const QString &part : typed.split(',')) {
        if (const QString preset = part.trimmed(); !preset.isEmpty())
            presets << QString(preset).replace('|', ' ');
    }
    return presets.join('|');
}

void compareLines(Changes &changes, const std::string &group, std::span<const ReceiptLine> lines, const QSet<QString> &wanted, const QSet<QString> &stored)
{
    for (const ReceiptLine &line : lines) {
        // Null where the line is as it is at first, otherwise 1 or 0. Switching off a line that is
        // on at first enters 0; switching it on again later enters null.
        const auto form = [&](const QSet<QString> &on) {
            const bool isOn = on.contains(QLatin1String(line.key.data(), line.key.size()));
            return isOn == line.isOnAtFirst ? Json() : Json(int(isOn));
        };
        changes.compare(group + std::string(line.key), form(wanted), form(stored));
    }
}

template <class Shows>
QSet<QString> linesShown(std::span<const ReceiptLine> lines, Shows shows)
{
    QSet<QString> keys;
    for (const ReceiptLine &line : lines) {
        if (shows(line.key))
            keys << QString::fromUtf8(line.key.data(), line.key.size());
    }
    return keys;
}

Json orderTypesForm(const OrderTypes &types)
{
    QStringList names;
    for (const OrderType type : types)
        names << orderTypeName(type);
    // All order types together are the usual value and become null. No type at all stays a list,
    // an empty one, and so remains a choice of its own.
    return types.size() == allOrderTypes.size() ? Json() : Json(jsonTexts(names));
}

Json tipPresetsForm(const std::vector<TipPreset> &presets)
{
    QStringList codes;
    for (const TipPreset &preset : presets)
        codes << preset.code();
    // The usual presets are those that a restaurant without settings gets.
    return presets == tipPresets(Restaurant()) ? Json() : Json(jsonTexts(codes));
}

Json tipSharesForm(QStringList shares)
{
    // The stored shares come out of a QHash, whose order is not fixed; unsorted, equal shares
    // could look changed.
    shares.sort();
    return shares.isEmpty() ? Json() : Json(jsonTexts(shares));
}

QString tipShare(const QString &staffId, int points)
{
    return staffId + ':' + QString::number(points);
}

void compareTips(Changes &changes, const Restaurant &restaurant, const BillingDraft &draft)
{
    changes.turn("tp.off", !draft.tipsOn, false);
    changes.set("tp.to", QString(draft.tipTo == TipTo::Server ? "srv" : "pool"), "pool");
    // Text that doesn't read as presets enters nothing, so the stored ones stay.
    if (const auto presets = typedTipPresets(draft.tipPresets))
        changes.compare("tp.pr", tipPresetsForm(*presets), tipPresetsForm(tipPresets(restaurant)));
    // Empty means that nobody edited the shares: BillingDraft::of doesn't fill them.
    if (draft.tipShares.empty())
        return;
    QStringList shares, stored;
    // A share at what is usual for its role is left out: an owner at 0 and anybody else at 1 add
    // nothing, while somebody at 2 adds their staff id with ":2".
    for (const BillingDraft::TipShare &share : draft.tipShares) {
        if (share.points != share.usual(share.role))
            shares << tipShare(share.staffId, share.points);
    }
    const QHash<QString, int> points = tipPoints(restaurant);
    for (auto share = points.begin(); share != points.end(); ++share) {
        stored << tipShare(share.key(), share.value());
        // "tp.sh" is entered as one whole list, so a stored share of somebody who isn't in the
        // draft has to be carried over, or any other edit would drop it.
        if (std::ranges::find(draft.tipShares, share.key(), &BillingDraft::TipShare::staffId) == draft.tipShares.end())
            shares << stored.last();         // they have left, and were paid by these
    }
    changes.compare("tp.sh", tipSharesForm(shares), tipSharesForm(stored));
}

}

// The :: before tipsOn, tipTo and tipPresets picks the free functions over the members of the same
// name.
BillingDraft BillingDraft::of(const Restaurant &restaurant)
{
    const BillingSettings settings = BillingSettings::of(restaurant);
    return {
        .prefix = restaurant.invoicePrefix(),
        .reset = restaurant.invoiceReset(),
        .resetAfter = QString::number(restaurant.invoiceResetAfter()),
        .fyStartMonth = settings.numberFormat.fyStartMonth,
        .dayStarts = restaurant.dayStartMinutes(),
        .calculateChange = settings.calculateChange,
        .rounding = settings.rounding,
        .itemSummary = settings.itemSummary,
        .onSave = settings.onSave,
        .whatsAppBill = settings.whatsAppBill,
        .shareHeldCarts = settings.shareHeldCarts,
        .feedbackQr = flagAt(groupAt(restaurant.settings, "bl"), "fb"),
        .notePresets = settings.notePresets.join(", "),
        .splitKotByStation = settings.splitKotByStation,
        .tokenPrefix = settings.tokenPrefix,
        .splitTokenByStation = settings.splitTokenByStation,
        .tokenCopies = settings.tokenCopies,
        .billLines = linesShown(ReceiptSettings::billLines(), [&](std::string_view key) { return ReceiptSettings::billShows(restaurant, key); }),
        .kotLines = linesShown(ReceiptSettings::kotLines(), [&](std::string_view key) { return ReceiptSettings::kotShows(restaurant, key); }),
        .kotFont = ReceiptSettings::kotFont(restaurant),
        .billFont = ReceiptSettings::billFont(restaurant),
        .logoSize = ReceiptSettings::billLogoSize(restaurant),
        .upiAccount = RestaurantProfile::of(restaurant).upiAccount,
        .homeTypes = settings.heroOrderTypes,
        .homeReadyRow = settings.heroReadyRow,
        .tipsOn = ::tipsOn(restaurant),
        .tipTo = ::tipTo(restaurant),
        .tipPresets = tipPresetsText(::tipPresets(restaurant)),
    };
}

// Order types reach forms as their enum numbers; setHomeOrders turns them back.
QVariantList BillingDraft::homeOrders() const
{
    QVariantList types;
    for (const OrderType type : homeTypes)
        types << int(type);
    return types;
}

void BillingDraft::setHomeOrders(const QVariantList &types)
{
    // The list replaces the earlier choice instead of adding to it.
    homeTypes.clear();
    for (const QVariant &type : types)
        homeTypes.insert(OrderType(type.toInt()));
}

JsonObject billingSettingsPatch(const Restaurant &restaurant, const BillingDraft &draft)
{
    const BillingDraft stored = BillingDraft::of(restaurant), usual = BillingDraft::of({});
    const auto resetAfter = parseInvoiceResetAfter(draft.resetAfter);
    const QString tokenPrefix = draft.tokenPrefix.trimmed();

    Changes changes(restaurant.settings);
    changes.set("inv.px", draft.prefix.trimmed(), usual.prefix);
    changes.set("inv.rst", invoiceResetCode(draft.reset), invoiceResetCode(usual.reset));
    // The count is entered only while bills restart by count and the text is valid. Otherwise
    // "inv.rn" stays out of the patch, so a stored count survives a change to another kind of
    // reset.
    if (draft.reset == InvoiceReset::Count && resetAfter)
        changes.set("inv.rn", Json(*resetAfter), *parseInvoiceResetAfter(usual.resetAfter));
    changes.set("inv.fym", Json(draft.fyStartMonth), usual.fyStartMonth);
    changes.set("bd.st", Json(draft.dayStarts), usual.dayStarts);
    changes.turn("bl.cc", draft.calculateChange, usual.calculateChange);
    changes.set("bl.ro", roundingCode(draft.rounding), roundingCode(usual.rounding));
    changes.turn("bl.sum", draft.itemSummary, usual.itemSummary);
    changes.set("bl.sv", onSaveCode(draft.onSave), onSaveCode(usual.onSave));
    changes.turn("bl.wa", draft.whatsAppBill, usual.whatsAppBill);
    changes.turn("bl.shc", draft.shareHeldCarts, usual.shareHeldCarts);
    changes.turn("bl.fb", draft.feedbackQr, usual.feedbackQr);
    // The draft separates presets with commas and the settings with |, so draft and usual text
    // both go through presetsText before they are compared.
    changes.set("bl.np", presetsText(draft.notePresets), presetsText(usual.notePresets));
    changes.turn("kot.st", draft.splitKotByStation, usual.splitKotByStation);
    // A cleared field means the usual prefix, so it takes the setting out rather than storing
    // empty text.
    changes.set("tok.px", tokenPrefix.isEmpty() ? usual.tokenPrefix : tokenPrefix, usual.tokenPrefix);
    changes.turn("tok.st", draft.splitTokenByStation, usual.splitTokenByStation);
    changes.set("tok.cp", Json(draft.tokenCopies), usual.tokenCopies);
    // The stored side comes from a draft of the settings rather than from the raw JSON, because
    // each line has its own state at first that decides what null stands for.
    compareLines(changes, "rb.", ReceiptSettings::billLines(), draft.billLines, stored.billLines);
    compareLines(changes, "rk.", ReceiptSettings::kotLines(), draft.kotLines, stored.kotLines);
    // The usual value is null here, so the setting is taken out only when jsonOrNull gives null
    // for the draft's value.
    changes.set("rk.font", jsonOrNull(kotFontCode(draft.kotFont)), {});
    changes.set("rb.lsz", jsonOrNull(kotFontCode(draft.logoSize)), {});
    changes.set("upi.ac", jsonOrNull(draft.upiAccount), {});
    changes.turn("bl.rr", draft.homeReadyRow, usual.homeReadyRow);
    changes.compare("bl.hm", orderTypesForm(draft.homeTypes), orderTypesForm(stored.homeTypes));
    changes.set("rb.font", jsonOrNull(kotFontCode(draft.billFont)), {});
    compareTips(changes, restaurant, draft);
    return changes.patch();
}

std::optional<qint64> parseInvoiceResetAfter(const QString &text)
{
    // A number too large for 64 bits also reads as 0 and fails the lower bound. "8" gives nothing,
    // "9" gives 9, and "100000000" gives nothing again.
    const qint64 count = text.toLongLong();   // 0 for what is no number
    return count >= 9 && count <= 99'999'999 ? std::optional(count) : std::nullopt;
}

QString invoicePreview(const QString &prefix)
{
    // Trimmed as in billingSettingsPatch, so the preview shows the prefix in the form that gets
    // saved.
    return invoiceText(prefix.trimmed(), "A", 1);
}

QString invoiceResetHint(InvoiceReset reset, qint64 resetAfter, int fyStartMonth, const QString &prefix)
{
    const QString first = "Back to " + invoicePreview(prefix);
    // resetAfter matters only for Count and fyStartMonth only for Yearly, where 4 gives "on 1
    // April". Never leaves the switch for the last line, the one hint that names no first number.
    switch (reset) {
    case InvoiceReset::Never: break;
    // The C locale gives English month names whatever language the system uses.
    case InvoiceReset::Yearly: return first + " on 1 " + QLocale::c().monthName(fyStartMonth);
    case InvoiceReset::Monthly: return first + " on the 1st";
    case InvoiceReset::Daily: return first + " when the business day starts";
    case InvoiceReset::Count: return first + " after " + invoiceText(prefix.trimmed(), "A", resetAfter);
    }
    return "Numbers keep counting up";
}

#include "moc_billing_draft.cpp"

/*
 * Merges three states of a saved cart, of kitchen stages or of a note: what this device knew, what
 * it made of that, and what others made of it. mergedCart takes the members first and then has
 * LineMerge put the ordered lines and the kitchen's lines into the result. That order matters, as
 * new line ids are counted on in the merged cart. Quantities add up by their differences, while
 * for other values a change made here goes before that of others.
 */
#include "features/orders/shared_carts.h"
#include "core/money/money.h"
#include <algorithm>
#include <array>

namespace {

using Lines = QList<BillLine>;

// A missing member and one that is null are the same to the comparisons, and set() removes the
// member for either.
Json valueAt(const JsonObject &cart, std::string_view key)
{
    const Json *value = cart.if_contains(key);
    return value ? *value : Json();
}

// The pointer goes into the list itself: it doesn't outlast an append to that list.
BillLine *lineWith(Lines &lines, const QString &id)
{
    const auto line = std::ranges::find(lines, id, &BillLine::id);
    return line == lines.end() ? nullptr : &*line;
}

BillLine ofQty(BillLine line, double qty)
{
    line.qty = round3(qty);
    return line;
}

// The offers, discounts and charges on a cart, or those taken off it, by their rule. A cart takes points once; what was typed has no rule.
JsonObject byRule(const JsonObject &cart, std::string_view list)
{
    JsonObject rules;
    for (const Json &entry : elementsOf(cart.if_contains(list))) {
        const JsonArray &adjust = elementsOf(&entry);
        const bool isPoints = !adjust.empty() && adjust[0] == "l";
        // Points have the key `l` whatever they are worth, so a new amount replaces the old one.
        // Other lists go by the rule in place 5, an entry that is plain text by itself, and the
        // rest by all of their JSON.
        const Json *rule = adjust.empty() ? &entry : isPoints ? &adjust[0] : adjust.if_contains(5);
        std::string key = rule && rule->is_string() ? std::string(rule->get_string()) : writeJson(entry);
        // Two entries under one rule R become R and R+. If one of them is taken off, R+ is the key
        // that goes.
        while (rules.contains(key))
            key += '+';
        rules[key] = entry;
    }
    return rules;
}

// Each for itself: who gives a discount doesn't put back the charge that others took off meanwhile.
JsonObject mergedEach(const JsonObject &now, const JsonObject &was, const JsonObject &next)
{
    JsonObject merged = now;
    // What was taken off here goes, even if others have changed it meanwhile.
    for (const auto &before : was)
        if (!next.contains(before.key()))
            merged.stable_erase(before.key());
    for (const auto &after : next) {
        const Json *before = was.if_contains(after.key());
        // What is new here is put in, over the same key of others. What was changed here holds
        // only if others still have it: with A at 1 before, A at 2 here and no A there, A stays
        // off.
        if (!before || (merged.contains(after.key()) && after.value() != *before))
            merged[after.key()] = after.value();
    }
    return merged;
}

JsonArray mergedRules(const JsonObject &now, const JsonObject &was, const JsonObject &next, std::string_view list)
{
    JsonArray merged;
    for (const auto &rule : mergedEach(byRule(now, list), byRule(was, list), byRule(next, list)))
        merged.push_back(rule.value());
    return merged;
}

void set(JsonObject &cart, std::string_view key, const Json &value)
{
    if (value.is_null())
        cart.stable_erase(key);
    else
        cart[key] = value;
}

// One till chooses a rider while another hears of a new address. That belongs to whom it goes to.
Json mergedDelivery(const JsonObject &now, const JsonObject &was, const JsonObject &next)
{
    const JsonObject &theirs = groupAt(now, "dd"), &before = groupAt(was, "dd"), &ours = groupAt(next, "dd");
    if (!before.empty() && (theirs.empty() || ours.empty()))
        return nullptr;                      // it is fetched after all
    JsonObject merged = mergedEach(theirs, before, ours);
    const auto customerOf = [](const JsonObject &cart) { return anyText(elementsOf(cart.if_contains("cu")).if_contains(0)); };
    const bool isOthersHere = customerOf(next) != customerOf(was);
    // The three places go together from the side that changed the customer, from here if both did.
    // One that is missing there is removed, so no part of the former customer's address stays on
    // the order.
    if (isOthersHere || customerOf(now) != customerOf(was))
        for (const char *place : {"loc", "lm", "ad"})
            set(merged, place, valueAt(isOthersHere ? ours : theirs, place));
    return merged.empty() ? Json() : Json(merged);
}

// All but the lines: what was changed here holds, the rest is as others have it.
JsonObject mergedMembers(const JsonObject &now, const JsonObject &was, const JsonObject &next)
{
    JsonObject cart = now.empty() ? next : now;
    if (now.empty())
        cart.stable_erase("a");              // they were on the bill
    // With nothing left here, the members stay as others have them: LineMerge has yet to find out
    // whether lines of others remain.
    if (now.empty() || next.empty())
        return cart;
    for (const char *key : {"at", "t", "cu", "lp"})
        if (const Json value = valueAt(next, key); value != valueAt(was, key))
            set(cart, key, value);
    const auto noteOn = [](const JsonObject &one) { return textAt(one, "n").value_or(QString()); };
    const QString note = mergedNote(noteOn(now), noteOn(was), noteOn(next));
    set(cart, "n", note.isEmpty() ? Json() : Json(jsonText(note)));
    set(cart, "dd", mergedDelivery(now, was, next));
    // Each list is merged by rule, and one that comes out empty is removed rather than stored as
    // an empty list.
    for (const char *list : {"a", "ao"}) {
        const JsonArray rules = mergedRules(now, was, next, list);
        set(cart, list, rules.empty() ? Json() : Json(rules));
    }
    JsonObject kots = groupAt(now, "kt");
    // insert doesn't replace a key that is there, so an entry that both have stays as others wrote
    // it.
    kots.insert(groupAt(next, "kt").begin(), groupAt(next, "kt").end());
    if (!kots.empty())
        cart["kt"] = std::move(kots);
    // The higher count goes on: with 5 there and 4 here the next number is 5, which avoids ids
    // that either side has given out.
    cart["ln"] = std::max(wholeAt(now, "ln").value_or(1), wholeAt(next, "ln").value_or(1));
    return cart;
}

class LineMerge {
public:
    // m_lines and m_kitchen begin as others have them and become the result. The other four lists
    // are what this device knew and what it has now. `merged` has to have its members already and
    // has to outlive this object.
    LineMerge(MergedCart &merged, const JsonObject &now, const JsonObject &was, const JsonObject &next)
        : m_merged(merged), m_lines(in(now, "i")), m_kitchen(in(now, "kh")), m_before(in(was, "i")), m_after(in(next, "i")),
          m_knew(in(was, "kh")), m_knows(in(next, "kh"))
    {
    }

    void run()
    {
        // The kitchen's list takes over the difference made here: 2 before, 3 there and 1 here
        // give 3 + 1 - 2 = 2. This comes before the loops below, as they append lines to the same
        // list that are already counted in full.
        for (const BillLine &before : m_knew) {
            const BillLine *here = lineWith(m_knows, before.id);
            if (BillLine *there = lineWith(m_kitchen, before.id))
                *there = ofQty(here && here->note != before.note ? *here : *there, there->qty + (here ? here->qty : 0) - before.qty);
        }
        for (const BillLine &before : m_before)
            change(before, lineWith(m_after, before.id), lineWith(m_lines, before.id));
        // An id that others use as well gets replaced: if both sides added an L4, the one from
        // here becomes L5, or the next free one.
        for (const BillLine &line : m_after) {
            if (lineWith(m_knew, line.id) && !lineWith(m_before, line.id))
                m_lines << line;             // it was taken off and comes back
            else if (!lineWith(m_before, line.id))
                add(line, line.qty, !lineWith(m_lines, line.id) && !lineWith(m_kitchen, line.id));
        }
        for (const auto &[key, lines] : {std::pair("i", &m_lines), {"kh", &m_kitchen}}) {
            // Differences may bring a line to zero or below, for instance when both sides billed
            // it. Such lines end here and not in the steps before.
            lines->removeIf([](const BillLine &line) { return line.qty <= sameQuantity; });
            m_merged.cart[key] = jsonList(*lines);
        }
        if (m_kitchen.isEmpty())
            m_merged.cart.stable_erase("kh");
        if (m_lines.isEmpty() && m_kitchen.isEmpty())
            m_merged.cart.clear();
    }

private:
    static Lines in(const JsonObject &cart, std::string_view key) { return BillLine::readableIn(cart.if_contains(key)); }

    // Both may have written one, or one has while the other ordered more of it.
    static std::optional<QString> noteOf(const BillLine &before, const BillLine &here, const BillLine &there)
    {
        const QString note = mergedNote(there.note.value_or(QString()), before.note.value_or(QString()), here.note.value_or(QString()));
        return note.isEmpty() ? std::nullopt : std::optional(note);
    }

    // A line that was on the cart. `here`: as this device has left it, `there`: as others have; nothing where it was billed or taken off.
    void change(const BillLine &before, const BillLine *here, BillLine *there)
    {
        const std::optional<QString> note = here && there ? noteOf(before, *here, *there) : std::nullopt;
        // Another KOT number than before means that this side has sent the line to the kitchen
        // since.
        const bool isSentHere = here && here->kotNo != before.kotNo, isSentThere = there && there->kotNo != before.kotNo;
        const double more = (here ? here->qty : 0) - before.qty;
        if (there && !isSentThere) {
            const double others = there->qty - before.qty;
            // With 2 before, 4 here and 3 there, the line gets 4 + 1 = 5. If it was sent here,
            // only what others took off counts: the 1 they added isn't on that KOT and becomes a
            // line of its own below. If nothing was changed here or the line is gone here, just
            // the difference of the quantity is applied.
            if (here && *here != before)
                *there = ofQty(*here, here->qty + (isSentHere ? std::min(others, 0.0) : others));
            else
                there->qty = round3(there->qty + more);
            if (here)
                there->note = note;          // if the kitchen doesn't know it, it is still to be told
            if (isSentHere) {
                m_kitchen << *here;
                // This may move m_lines in memory, so `there` isn't to be used after it.
                if (others > sameQuantity)   // of which the kitchen hasn't heard
                    add(before, others);
            } else if (!here && there->qty > sameQuantity) {
                // The rest of a line that was billed or taken off here: 3 there less the 2 from
                // before leaves 1, under a new id.
                rename(there->id);
            }
            return;
        }
        if (here && there)
            there->note = note;
        // From here on others have sent the line or no longer have it. Only the quantity from
        // before counts as cooked twice, as what either side added was ordered once.
        if (isSentHere || (isSentThere && !here))
            m_merged.cookedTwice << ofQty(here ? *here : *there, before.qty);
        // Others' line is on a KOT or gone, so it can't grow: 3 here after 2 before adds a line of
        // 1.
        if (here && more > sameQuantity) {
            add(*here, more);
        } else if (there && more < 0) {
            there->qty = round3(there->qty + more);
            if (!here) {
                // The line is gone here, so its quantity comes off the kitchen's line too. Both
                // then get the same new id, by which they still belong together.
                if (BillLine *cooked = lineWith(m_kitchen, there->id))
                    cooked->qty = round3(cooked->qty + more);
                rename(there->id);
            }
        }
    }

    QString newId()
    {
        JsonObject &cart = m_merged.cart;
        for (;;) {
            // The count in the cart moves on with each try: with `ln` at 4 and L4 in use, the
            // result is L5 and `ln` is 6.
            const qint64 number = wholeAt(cart, "ln").value_or(1);
            cart["ln"] = number + 1;
            const QString id = textAt(cart, "lp").value_or(QStringLiteral("L")) + QString::number(number);
            const auto isFree = [&id](Lines *lines) { return !lineWith(*lines, id); };
            // The lists of this device count too, as their lines may not have been merged yet and
            // are looked up by id.
            if (std::ranges::all_of(std::array{&m_lines, &m_kitchen, &m_before, &m_after}, isFree))
                return id;
        }
    }

    // Both number new lines alike, and what is left of a billed line is another one.
    void add(const BillLine &line, double qty, bool keepsId = false)
    {
        BillLine added = ofQty(line, qty);
        if (!keepsId)
            added.id = newId();
        m_lines << added;
        if (added.kotNo != 0)
            m_kitchen << added;
    }

    // The id comes as a copy. Callers pass that of a line in m_lines, and a reference would change
    // with the first list, so that the line in m_kitchen wouldn't be found.
    void rename(const QString id)
    {
        const QString other = newId();
        for (Lines *lines : {&m_lines, &m_kitchen})
            if (BillLine *line = lineWith(*lines, id))
                line->id = other;
    }

    MergedCart &m_merged;
    Lines m_lines, m_kitchen, m_before, m_after, m_knew, m_knows;
};

}

MergedCart mergedCart(const JsonObject &now, const JsonObject &was, const JsonObject &next)
{
    // Nobody else has changed it, so what was made here holds as it is, also when it is empty.
    if (now == was)
        return {next};
    MergedCart merged{mergedMembers(now, was, next)};
    LineMerge(merged, now, was, next).run();
    return merged;
}

JsonObject mergedStages(const JsonObject &now, const JsonObject &was, const JsonObject &next)
{
    if (now.empty())
        return next;
    JsonObject merged = mergedEach(now, was, next);
    // The line above treats `ks` as one value, so the side that changed it here would win whole.
    // It is merged again key by key, and the stages others have set remain.
    merged["ks"] = mergedEach(groupAt(now, "ks"), groupAt(was, "ks"), groupAt(next, "ks"));
    return merged;
}

QString mergedNote(const QString &now, const QString &was, const QString &next)
{
    if (now == was || now == next)
        return next;
    if (next == was)
        return now;
    // Both have changed it, so it goes by its parts. With `a · b` there, `b` before and `b · c`
    // here, the old `b` is taken out, which leaves `a`; then `b` and `c` follow, for `a · b · c`.
    // A part that was there before stays only if it is still in the note here.
    QStringList notes = now.split(QStringLiteral(" · "), Qt::SkipEmptyParts);
    for (const QString &note : was.split(QStringLiteral(" · "), Qt::SkipEmptyParts))
        notes.removeOne(note);
    for (const QString &note : next.split(QStringLiteral(" · "), Qt::SkipEmptyParts))
        if (!notes.contains(note))
            notes << note;
    return notes.join(QStringLiteral(" · "));
}

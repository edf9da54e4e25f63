/*
 * Turns stored rows and operations into expenses and back, and works out what an operation makes
 * of a stored expense. A row keeps the business day beside a "data" group, while an operation has
 * the day among its other fields, so fromFields rearranges them before fromRow reads them. Screens
 * would work with the struct, but applyExpenseOp works on the JSON itself and builds a whole new
 * row each time. Missing or malformed fields get defaults when read, so reading doesn't fail.
 */
#include "features/data/expense.h"
#include "core/json/json.h"
#include "features/data/changed_fields.h"

namespace {

std::optional<QString> nameAt(const JsonObject &data, std::string_view key)
{
    // A person is a list with the name in second place, the form that changedBy writes. A shorter
    // list gives no name.
    const JsonArray &person = elementsOf(memberOf(data, key));
    return person.size() < 2 ? std::nullopt : textOf(person[1]);
}

std::optional<Actor> staffAt(const JsonObject &data)
{
    const JsonArray &staff = elementsOf(memberOf(data, "st"));
    const auto id = staff.size() == 2 ? textOf(staff[0]) : std::nullopt;
    // The id decides whether there is anybody: without one the whole entry is dropped, while a
    // missing name only becomes an empty text.
    return id ? std::optional(Actor{.id = *id, .name = textOf(staff[1]).value_or(QString())}) : std::nullopt;
}

std::optional<std::pair<int, int>> daysAt(const JsonObject &data)
{
    const JsonArray &days = elementsOf(memberOf(data, "pr"));
    const auto from = days.size() == 2 ? wholeOf(days[0]) : std::nullopt;
    const auto to = days.size() == 2 ? wholeOf(days[1]) : std::nullopt;
    // Both ends have to be whole numbers. Half a range counts as none.
    return from && to ? std::optional(std::pair(int(*from), int(*to))) : std::nullopt;
}

Json valueAt(const JsonObject &object, std::string_view key)
{
    const Json *value = memberOf(object, key);
    return value ? *value : Json();
}

JsonArray changedBy(const std::optional<QString> &name)
{
    return {nullptr, jsonOrNull(name)};
}

// The fields that a person enters, as far as they make sense.
JsonObject fieldsOf(const JsonObject &operation)
{
    JsonObject fields;
    // The key is looked up with at() only once it is known to be sound, so an absent field is left
    // out of the result and not stored as null.
    const auto take = [&](const char *key, bool isSound) {
        if (isSound)
            fields[key] = operation.at(key);
    };
    for (const char *key : {"c", "a", "ac", "pd"})
        take(key, operation.contains(key));
    // An empty note is treated like no note, so clearing it in an edit removes the field.
    take("nt", !textAt(operation, "nt").value_or(QString()).isEmpty());
    take("sp", textAt(operation, "sp").has_value());
    const bool isPayout = arrayAt(operation, "st");
    take("st", isPayout);
    // The days mean something only together with the staff they were paid to, so "pr" without "st"
    // is dropped.
    take("pr", isPayout && arrayAt(operation, "pr"));
    return fields;
}

}

Expense Expense::fromRow(const QString &id, const JsonObject &row, bool synced)
{
    const JsonObject &data = groupAt(row, "data");
    return {
        .id = id,
        .category = textAt(data, "c").value_or(QStringLiteral("misc")),
        .amount = wholeAt(data, "a").value_or(0),
        .accountId = textAt(data, "ac").value_or(QStringLiteral("cash")),
        .paidAt = wholeAt(data, "pd").value_or(0),
        .day = int(wholeAt(row, "day").value_or(0)),
        .note = textAt(data, "nt").value_or(QString()),
        .addedBy = nameAt(data, "by"),
        .editedBy = nameAt(data, "eb"),
        .editedAt = wholeAt(data, "ea"),
        .cancelled = flagAt(data, "x"),
        .supplierId = textAt(data, "sp"),
        .tipStaff = staffAt(data),
        .tipDays = daysAt(data),
        .synced = synced,
    };
}

Expense Expense::fromFields(const QString &id, const JsonObject &fields)
{
    // The day is lifted out to where fromRow looks for it. The copy that stays within "data" is
    // not read there.
    return fromRow(id, {{"day", valueAt(fields, "day")}, {"data", fields}}, false);
}

JsonObject Expense::toFields() const
{
    JsonObject fields{{"c", jsonText(category)}, {"a", amount}, {"ac", jsonText(accountId)}};
    putTrimmed(fields, "nt", note);
    fields["pd"] = paidAt;
    fields["day"] = day;
    putText(fields, "sp", accountId == u"pay" ? supplierId : std::nullopt);      // only what is owed needs to say to whom
    // Staff and days are written for a payout only: once the category is no longer "tips", they
    // stay behind even if the struct still has them.
    if (!isTipPayout())
        return fields;
    fields["st"] = Actor{tipStaff->id, tipStaff->name.left(60)}.toJson();
    if (tipDays)
        fields["pr"] = JsonArray{tipDays->first, tipDays->second};
    return fields;
}

Expense withChanges(Expense stored, const Expense &before, const Expense &after)
{
    takeChanges(stored, before, after, &Expense::category, &Expense::amount, &Expense::paidAt, &Expense::day, &Expense::note);
    if (before.accountId != after.accountId || before.supplierId != after.supplierId) {      // whoever is owed belongs to what is owed
        stored.accountId = after.accountId;
        stored.supplierId = after.supplierId;
    }
    return stored;
}

std::optional<JsonObject> applyExpenseOp(const std::optional<JsonObject> &stored, const JsonObject &operation, const std::optional<QString> &byName)
{
    const auto name = textAt(operation, "op");
    JsonObject data;
    Json day = valueAt(operation, "day");
    // A new expense is built from the operation alone, whatever is stored under its id. Its "tx"
    // is the id of the operation that created it.
    if (name == QLatin1String("exp")) {
        data = fieldsOf(operation);
        data["tx"] = valueAt(operation, "id");
        data["by"] = changedBy(byName);
        return JsonObject{{"day", std::move(day)}, {"data", std::move(data)}};
    }
    // From here on the operation changes something that exists already, so without a stored row
    // there is nothing to do.
    if (!stored)
        return std::nullopt;

    const JsonObject &old = groupAt(*stored, "data");
    // An edit replaces all entered fields: a supplier that the operation doesn't name is gone
    // afterwards. Only "tx" and "by" are carried over, as they tell of the creation. A cancelled
    // expense can't be edited and falls through to the last branch, which gives nothing.
    if (name == QLatin1String("expe") && !flagAt(old, "x")) {
        data = fieldsOf(operation);
        data["tx"] = valueAt(old, "tx");
        data["by"] = valueAt(old, "by");
    } else if (name == QLatin1String("expx")) {
        data = old;
        data["x"] = 1;
        // The day comes from the stored row, because a cancellation takes over everything that was
        // there and needs to send no fields of its own.
        day = valueAt(*stored, "day");
    } else {
        return std::nullopt;
    }
    // Edits and cancellations share these two fields, so editedBy and editedAt tell of whichever
    // came last.
    data["eb"] = changedBy(byName);
    data["ea"] = valueAt(operation, "at");
    return JsonObject{{"day", std::move(day)}, {"data", std::move(data)}};
}

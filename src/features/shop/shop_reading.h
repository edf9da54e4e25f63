#pragma once
// How the shop's replies are read: strictly where an amount or a name would be wrong, leniently where only a detail is missing.
#include "core/json/json.h"

inline qint64 wholeOrNone(const JsonObject &object, std::string_view key) { return maybeWhole(object, key).value_or(0); }

inline std::optional<QString> filledText(const JsonObject &object, std::string_view key)
{
    const auto text = textAt(object, key);
    return text == u"" ? std::nullopt : text;
}

inline bool isTrue(const JsonObject &object, std::string_view key)
{
    const Json *value = memberOf(object, key);
    return value && value->is_bool() && value->as_bool();
}

inline bool isNotFalse(const JsonObject &object, std::string_view key)
{
    const Json *value = memberOf(object, key);
    return !value || !value->is_bool() || value->as_bool();
}

inline QStringList filledTexts(const JsonArray &list)
{
    QStringList texts;
    for (const Json &value : list)
        texts << anyText(&value);
    texts.removeAll(QString());
    return texts;
}

// The objects of a list as records. Of a catalogue one that can't be read is left out; of an order or a quote each one counts.
template <class Record>
QList<Record> readableRecords(const JsonObject &object, std::string_view key)
{
    return readEach(maybeList(object, key), [](const Json &value) -> std::optional<Record> {
        return value.is_object() ? unlessMalformed([&value] { return Record::fromJson(value.get_object()); }) : std::nullopt;
    });
}

template <class Record>
QList<Record> allRecords(const JsonObject &object, std::string_view key)
{
    return readEach(maybeList(object, key), [](const Json &value) {
        return value.is_object() ? std::optional(Record::fromJson(value.get_object())) : std::nullopt;
    });
}

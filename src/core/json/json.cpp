/*
 * Reads and writes JSON in several manners. The short writers leave out what is empty, the lenient
 * readers give nothing for what doesn't fit, and the strict ones throw JsonProblem. Lenient and
 * strict readers share textOf, numberOf and wholeOf, and so agree on what counts as a text or a
 * number. Lists and objects are returned by reference, into the value that was read or to a shared
 * empty one, so that value must outlive their use.
 */
#include "core/json/json.h"
#include <cmath>

std::optional<Json> parseJson(std::string_view text)
{
    boost::system::error_code problem;
    // With an error code, malformed text is reported there instead of thrown. Anything but blanks
    // after the value counts as malformed too.
    Json value = boost::json::parse(text, problem);
    if (problem)
        return std::nullopt;
    return value;
}

JsonObject parseJsonObject(std::string_view text)
{
    auto value = parseJson(text);
    // Callers can't tell broken text from "{}" here; parseJson makes that difference.
    return value && value->is_object() ? std::move(value->get_object()) : JsonObject();
}

Json wholeOrReal(double number)
{
    // Below 2 to the power of 53 a double holds whole numbers exactly, and the cast to qint64
    // fits. 2.5 stays real, and so do infinity and NaN, which fail the first comparison.
    const bool isWhole = std::abs(number) < 0x1p53 && number == std::trunc(number);
    return isWhole ? Json(qint64(number)) : Json(number);
}

const JsonObject &JsonReader::readObject(std::string_view text)
{
    static const JsonObject empty;
    if (!m_parser)
        m_parser.emplace(boost::json::storage_ptr(), boost::json::parse_options(), m_stack.data(), m_stack.size());
    std::destroy_at(&m_value);   // not assigned: a value keeps the memory that it was made with
    // The old value lay in this memory, so it had to be destroyed before the resource starts over.
    // The parser is then reset onto the new resource. A text that needs more than the 32768 bytes
    // gets further memory from the heap.
    m_resource.emplace(m_memory.data(), m_memory.size());
    m_parser->reset(&*m_resource);
    boost::system::error_code problem;
    m_parser->write(text, problem);
    // release() would throw after a problem, hence the null instead. The value is built in place
    // so that it takes over the parser's result along with its memory; either way m_value is alive
    // again before it is read or destroyed.
    std::construct_at(&m_value, problem ? Json() : m_parser->release());
    return m_value.is_object() ? m_value.get_object() : empty;
}

boost::json::string jsonText(const QString &text)
{
    const QByteArray utf8 = text.toUtf8();
    return boost::json::string(std::string_view(utf8.constData(), size_t(utf8.size())));
}

Json jsonOrNull(const std::optional<QString> &text)
{
    // Writes an explicit null, where putText would leave the key out.
    return text ? Json(jsonText(*text)) : Json();
}

JsonArray jsonTexts(const QStringList &texts)
{
    JsonArray list;
    for (const QString &text : texts)
        list.push_back(Json(jsonText(text)));
    return list;
}

QString fromJsonText(boost::json::string_view text)
{
    return QString::fromUtf8(text.data(), qsizetype(text.size()));
}

void putText(JsonObject &object, std::string_view key, const std::optional<QString> &text)
{
    // Without a text the object stays as it is, and an older value under the key is not removed.
    // An empty text is written, other than in putTrimmed.
    if (text)
        object[key] = jsonText(*text);
}

void putTrimmed(JsonObject &object, std::string_view key, const std::optional<QString> &text)
{
    // " Tea " is stored as "Tea".
    if (const QString trimmed = text.value_or(QString()).trimmed(); !trimmed.isEmpty())
        object[key] = jsonText(trimmed);
}

void putNumber(JsonObject &object, std::string_view key, double number)
{
    // A reader has to take an absent number as 0, since that is how 0 is stored.
    if (number != 0)
        object[key] = wholeOrReal(number);
}

void putWhole(JsonObject &object, std::string_view key, qint64 number)
{
    if (number != 0)
        object[key] = number;
}

void putFlag(JsonObject &object, std::string_view key, bool isOn)
{
    if (isOn)
        object[key] = 1;
}

const Json *memberOf(const JsonObject &object, std::string_view key)
{
    return object.if_contains(key);
}

QString anyText(const Json *value)
{
    if (!value || value->is_null())
        return {};
    // The text "12" and the number 12 both give 12 without quotes; a list gives its JSON.
    return textOf(*value).value_or(QString::fromStdString(writeJson(*value)));
}

std::optional<QString> textOf(const Json &value)
{
    const auto *text = value.if_string();
    return text ? std::optional(fromJsonText(*text)) : std::nullopt;
}

std::optional<double> numberOf(const Json &value)
{
    // Boost keeps a number as one of three kinds, and a parsed one is unsigned only when it is too
    // large for qint64. Whole numbers beyond 2 to the power of 53 may be rounded here.
    if (const auto *whole = value.if_int64())
        return double(*whole);
    if (const auto *real = value.if_double())
        return *real;
    if (const auto *large = value.if_uint64())
        return double(*large);
    return std::nullopt;
}

std::optional<qint64> wholeOf(const Json &value)
{
    if (const auto *whole = value.if_int64())
        return *whole;
    const auto *real = value.if_double();
    // The limit lies just below 2 to the power of 63, about 9.223e18, so the cast can't overflow.
    // Written as a negation, the test turns NaN away as well. The cast cuts towards zero: 2.9
    // gives 2 and -2.9 gives -2.
    if (!real || !(std::abs(*real) < 9.2e18))
        return std::nullopt;
    return qint64(*real);
}

const JsonArray &elementsOf(const Json *value)
{
    // Static, because the caller gets a reference that must last after the return.
    static const JsonArray none;
    const JsonArray *list = value ? value->if_array() : nullptr;
    return list ? *list : none;
}

const JsonObject &membersOf(const Json *value)
{
    static const JsonObject none;
    const JsonObject *object = value ? value->if_object() : nullptr;
    return object ? *object : none;
}

std::optional<QString> textAt(const JsonObject &object, std::string_view key)
{
    const Json *value = memberOf(object, key);
    return value ? textOf(*value) : std::nullopt;
}

std::optional<double> numberAt(const JsonObject &object, std::string_view key)
{
    const Json *value = memberOf(object, key);
    return value ? numberOf(*value) : std::nullopt;
}

std::optional<qint64> wholeAt(const JsonObject &object, std::string_view key)
{
    const Json *value = memberOf(object, key);
    return value ? wholeOf(*value) : std::nullopt;
}

bool flagAt(const JsonObject &object, std::string_view key)
{
    // An absent number never equals 1. 1.0 counts as on, but the JSON value true does not, as it
    // is no number.
    return numberAt(object, key) == 1;
}

const JsonObject *objectAt(const JsonObject &object, std::string_view key)
{
    const Json *value = memberOf(object, key);
    return value ? value->if_object() : nullptr;
}

const JsonArray *arrayAt(const JsonObject &object, std::string_view key)
{
    const Json *value = memberOf(object, key);
    return value ? value->if_array() : nullptr;
}

const JsonObject &groupAt(const JsonObject &object, std::string_view key)
{
    return membersOf(memberOf(object, key));
}

namespace {

// Turns the nothing of a lenient reader into an exception that names the key.
template <class T>
T orProblem(std::optional<T> value, std::string_view key)
{
    if (!value)
        throw JsonProblem("\"" + std::string(key) + "\" is missing or of the wrong kind");
    return std::move(*value);
}

// Absent and null are allowed, a wrong kind is not: for maybeNumber, null gives nothing, while the
// text "5" throws.
template <class T>
std::optional<T> maybe(const Json *value, std::optional<T> (*read)(const Json &), std::string_view key)
{
    if (!value || value->is_null())
        return std::nullopt;
    return orProblem(read(*value), key);
}

}

QString needText(const JsonObject &object, std::string_view key)
{
    return orProblem(textAt(object, key), key);
}

qint64 needWhole(const JsonObject &object, std::string_view key)
{
    return orProblem(wholeAt(object, key), key);
}

const JsonObject &needObject(const JsonObject &object, std::string_view key)
{
    const JsonObject *found = objectAt(object, key);
    // The pointer is wrapped because orProblem tests an optional; a null pointer inside one would
    // pass as found.
    return *orProblem(found ? std::optional(found) : std::nullopt, key);
}

std::optional<QString> maybeText(const JsonObject &object, std::string_view key)
{
    return maybe(memberOf(object, key), textOf, key);
}

std::optional<double> maybeNumber(const JsonObject &object, std::string_view key)
{
    return maybe(memberOf(object, key), numberOf, key);
}

std::optional<qint64> maybeWhole(const JsonObject &object, std::string_view key)
{
    return maybe(memberOf(object, key), wholeOf, key);
}

const JsonArray &maybeList(const JsonObject &object, std::string_view key)
{
    const Json *value = memberOf(object, key);
    // Checked here because elementsOf would pass off a value of another kind as an empty list.
    if (value && !value->is_null() && !value->is_array())
        throw JsonProblem("\"" + std::string(key) + "\" is no list");
    return elementsOf(value);
}

std::optional<QString> maybeText(const JsonArray &list, size_t place)
{
    // A place past the end gives a null pointer and so reads as absent: lists may be shorter than
    // expected. The place serves as the key in the problem's text.
    return maybe(list.if_contains(place), textOf, std::to_string(place));
}

std::optional<double> maybeNumber(const JsonArray &list, size_t place)
{
    return maybe(list.if_contains(place), numberOf, std::to_string(place));
}

std::optional<qint64> maybeWhole(const JsonArray &list, size_t place)
{
    return maybe(list.if_contains(place), wholeOf, std::to_string(place));
}

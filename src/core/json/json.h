#pragma once
// JSON that keeps the order of its keys and tells 10 from 10.0, as other devices expect of what we store.
#include <QByteArray>
#include <QList>
#include <QString>
#include <QStringList>
#include <array>
#include <boost/json.hpp>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

using Json = boost::json::value;
using JsonObject = boost::json::object;
using JsonArray = boost::json::array;

// Something that was read is not of the form that it must have.
class JsonProblem : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Text in and out. Nothing when it is not JSON; an empty object when it is not a JSON object.
std::optional<Json> parseJson(std::string_view text);
JsonObject parseJsonObject(std::string_view text);

// Reads many texts one after another in the same memory: twice as fast where each value is used up before the next.
class JsonReader {
public:
    // An empty object when the text is not a JSON object. Lasts until the next call.
    const JsonObject &readObject(std::string_view text);

private:
    std::array<unsigned char, 32768> m_memory, m_stack;
    std::optional<boost::json::monotonic_resource> m_resource;
    std::optional<boost::json::parser> m_parser;
    Json m_value;
};

enum class WholeNumbers { AsStored, AsIntegers };   // AsIntegers writes 2.0 as 2
std::string writeJson(const Json &value, WholeNumbers whole = WholeNumbers::AsStored);

Json wholeOrReal(double number);   // 2.0 becomes the integer 2

// Between Qt's texts and JSON's.
boost::json::string jsonText(const QString &text);
Json jsonOrNull(const std::optional<QString> &text);
JsonArray jsonTexts(const QStringList &texts);
QString fromJsonText(boost::json::string_view text);

// Short writing: nothing for what is absent, 0 or off.
void putText(JsonObject &object, std::string_view key, const std::optional<QString> &text);
void putTrimmed(JsonObject &object, std::string_view key, const std::optional<QString> &text);   // nothing for blanks
void putNumber(JsonObject &object, std::string_view key, double number);
void putWhole(JsonObject &object, std::string_view key, qint64 number);
void putFlag(JsonObject &object, std::string_view key, bool isOn);

template <class Records>
JsonArray jsonList(const Records &records)
{
    JsonArray list;
    list.reserve(size_t(records.size()));
    for (const auto &record : records)
        list.push_back(record.toJson());
    return list;
}

// Lenient reading: nothing when the member is absent or of another kind.
const Json *memberOf(const JsonObject &object, std::string_view key);
std::optional<QString> textAt(const JsonObject &object, std::string_view key);
std::optional<double> numberAt(const JsonObject &object, std::string_view key);
std::optional<qint64> wholeAt(const JsonObject &object, std::string_view key);   // 2.9 gives 2
bool flagAt(const JsonObject &object, std::string_view key);                      // switches are stored as 1 or left out
const JsonObject *objectAt(const JsonObject &object, std::string_view key);
const JsonArray *arrayAt(const JsonObject &object, std::string_view key);
const JsonObject &groupAt(const JsonObject &object, std::string_view key);        // empty when there is none

// What a list or an object holds; nothing when the value is absent or of another kind.
const JsonArray &elementsOf(const Json *value);
const JsonObject &membersOf(const Json *value);

// What `read` makes of each element, without those that it makes nothing of.
template <class Read>
auto readEach(const JsonArray &list, Read read)
{
    QList<typename std::invoke_result_t<Read, const Json &>::value_type> records;
    records.reserve(qsizetype(list.size()));
    for (const Json &value : list) {
        if (auto record = read(value))
            records.append(*std::move(record));
    }
    return records;
}

// What a strict reader gives, and nothing where it finds a problem: a bad record costs that record, never the list.
template <class Read>
auto unlessMalformed(Read read) -> decltype(std::optional(read()))
{
    try {
        return read();
    } catch (const JsonProblem &) {
        return std::nullopt;
    }
}

QString anyText(const Json *value);   // a text as it is, anything else as JSON; empty for what is absent or null
std::optional<QString> textOf(const Json &value);
std::optional<double> numberOf(const Json &value);
std::optional<qint64> wholeOf(const Json &value);

// Strict reading: throws JsonProblem with the key's name.
QString needText(const JsonObject &object, std::string_view key);
qint64 needWhole(const JsonObject &object, std::string_view key);
const JsonObject &needObject(const JsonObject &object, std::string_view key);

// Strict reading of what may be left out: nothing when it is absent or null, else as above.
std::optional<QString> maybeText(const JsonObject &object, std::string_view key);
std::optional<double> maybeNumber(const JsonObject &object, std::string_view key);
std::optional<qint64> maybeWhole(const JsonObject &object, std::string_view key);
const JsonArray &maybeList(const JsonObject &object, std::string_view key);
std::optional<QString> maybeText(const JsonArray &list, size_t place);
std::optional<double> maybeNumber(const JsonArray &list, size_t place);
std::optional<qint64> maybeWhole(const JsonArray &list, size_t place);

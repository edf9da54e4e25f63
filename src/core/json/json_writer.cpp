// Writes JSON as every device of a restaurant writes it: compact, shortest numbers, no exponent for everyday ones.
#include "core/json/json.h"
#include <charconv>
#include <cmath>

namespace {

// Builds the JSON text by walking a value depth first: write() picks the form by kind, and array()
// and object() call it again for what they hold. Every part appends to the one m_out, so the order
// of calls is the order of the text. A Writer serves for one document, as take() moves the text
// out.
class Writer {
public:
    explicit Writer(WholeNumbers whole) : m_whole(whole) {}

    void write(const Json &value)
    {
        switch (value.kind()) {
        case boost::json::kind::null: m_out += "null"; break;
        case boost::json::kind::bool_: m_out += value.get_bool() ? "true" : "false"; break;
        case boost::json::kind::int64: number(value.get_int64()); break;
        case boost::json::kind::uint64: number(value.get_uint64()); break;
        case boost::json::kind::double_: real(value.get_double()); break;
        case boost::json::kind::string: text(value.get_string()); break;
        case boost::json::kind::array: array(value.get_array()); break;
        case boost::json::kind::object: object(value.get_object()); break;
        }
    }

    std::string take() { return std::move(m_out); }

private:
    template <class N>
    void number(N value)
    {
        // The longest 64-bit number, -9223372036854775808, has 20 characters, so to_chars has room
        // for any value and its error needs no look.
        char digits[24];
        m_out.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
    }

    void real(double value)
    {
        // JSON has no way to write NaN or infinity.
        if (!std::isfinite(value)) {
            m_out += "null";
            return;
        }
        // The upper bound also keeps the cast to qint64 below in range. Zero is named apart
        // because it is under the lower one.
        const bool everyday = value == 0 || (std::abs(value) >= 1e-6 && std::abs(value) < 1e15);
        const bool isWhole = everyday && value == std::trunc(value);
        // 3.0 becomes "3" here; otherwise it gets ".0" at the end and stays recognisable as a real
        // number.
        if (isWhole && m_whole == WholeNumbers::AsIntegers) {
            number(qint64(value));
            return;
        }
        char digits[40];
        // Without a precision to_chars gives the fewest digits that read back as the same double.
        // Fixed keeps 0.00001 free of an exponent, and within the everyday range it fits the 40
        // characters.
        const auto format = everyday ? std::chars_format::fixed : std::chars_format::general;
        m_out.append(digits, std::to_chars(digits, std::end(digits), value, format).ptr);
        if (isWhole)
            m_out += ".0";
    }

    void text(std::string_view value)
    {
        m_out += '"';
        // Where the part not yet copied begins. Plain runs are copied whole: for a"b the quote
        // appends "a", then its escape, and the "b" follows after the loop.
        size_t written = 0;
        for (size_t i = 0; i < value.size(); ++i) {
            // As a signed char, a byte of a UTF-8 sequence would be negative and look like a
            // control character. Unsigned, those from 0x80 up pass through unchanged.
            const auto letter = static_cast<unsigned char>(value[i]);
            if (letter >= 0x20 && letter != '"' && letter != '\\')
                continue;
            m_out.append(value.substr(written, i - written));
            written = i + 1;
            escape(letter);
        }
        m_out.append(value.substr(written));
        m_out += '"';
    }

    void escape(unsigned char letter)
    {
        switch (letter) {
        case '"': m_out += "\\\""; return;
        case '\\': m_out += "\\\\"; return;
        case '\b': m_out += "\\b"; return;
        case '\f': m_out += "\\f"; return;
        case '\n': m_out += "\\n"; return;
        case '\r': m_out += "\\r"; return;
        case '\t': m_out += "\\t"; return;
        }
        const char *hex = "0123456789abcdef";
        m_out += "\\u00";
        m_out += hex[letter >> 4];
        m_out += hex[letter & 15];
    }

    void array(const JsonArray &values)
    {
        m_out += '[';
        for (const Json &value : values) {
            // The first element is known by its address, not its value, so equal elements still
            // get their commas. In an empty array front() is never asked for.
            if (&value != &values.front())
                m_out += ',';
            write(value);
        }
        m_out += ']';
    }

    void object(const JsonObject &members)
    {
        m_out += '{';
        bool first = true;
        for (const auto &member : members) {
            if (!std::exchange(first, false))
                m_out += ',';
            text(member.key());
            m_out += ':';
            write(member.value());
        }
        m_out += '}';
    }

    WholeNumbers m_whole;
    std::string m_out;
};

}

std::string writeJson(const Json &value, WholeNumbers whole)
{
    Writer writer(whole);
    writer.write(value);
    return writer.take();
}

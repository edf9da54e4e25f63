#pragma once
// The texts under which the members of an enum are stored, in the order of the members.
#include <QString>
#include <array>
#include <optional>

template <class Enum, size_t Count>
struct EnumNames {
    std::array<const char *, Count> names;

    QString operator[](Enum member) const { return QString::fromLatin1(names[size_t(member)]); }

    std::optional<Enum> find(const QString &name) const
    {
        for (size_t i = 0; i < Count; ++i) {
            if (name == QLatin1String(names[i]))
                return Enum(i);
        }
        return std::nullopt;
    }
};

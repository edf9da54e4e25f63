#pragma once
// Lists of what can be chosen, as selects, chips and segments take them.
//     return choices({Rounding::Off, Rounding::Up}, &roundingLabel);   // [{value, text}]
#include <QVariant>
#include <initializer_list>

template <class Choice, class Label>
QVariantList choices(const Choice &all, Label label)
{
    QVariantList list;
    for (const auto &choice : all) {
        using Value = std::decay_t<decltype(choice)>;
        if constexpr (std::is_enum_v<Value>)
            list << QVariantMap{{"value", int(choice)}, {"text", label(choice)}};
        else
            list << QVariantMap{{"value", QVariant::fromValue(choice)}, {"text", label(choice)}};
    }
    return list;
}

template <class Value, class Label>
QVariantList choices(std::initializer_list<Value> all, Label label)
{
    return choices<std::initializer_list<Value>, Label>(all, label);
}

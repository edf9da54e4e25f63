#pragma once
// What a badge, dot or tinted area says by its colour.
#include <QObject>
#include <QtQml/qqmlregistration.h>

class Tint : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Only its values are used.")
public:
    enum Kind { Neutral, Success, Warning, Danger, Info };   // in the order of WinPalette.toneFill
    Q_ENUM(Kind)
};

#pragma once
// What a badge, dot or tinted area says by its colour.
#include <QObject>
#include <QtQml/qqmlregistration.h>

class WinTone : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Only its values are used.")
public:
    enum Tone { Neutral, Success, Warning, Danger, Info };   // in the order of WinPalette.toneFill
    Q_ENUM(Tone)
};

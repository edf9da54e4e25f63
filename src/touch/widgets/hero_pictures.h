#pragma once
// What stands behind the large coloured blocks at the top of a screen. It is drawn by the processor, so that it shows everywhere.
#include <QQuickPaintedItem>
#include <QtQml/qqmlregistration.h>

class HeroPicture : public QQuickPaintedItem {
    Q_OBJECT
    Q_PROPERTY(QColor color MEMBER m_color NOTIFY changed FINAL)
public:
    explicit HeroPicture(QQuickItem *parent = nullptr) : QQuickPaintedItem(parent) { connect(this, &HeroPicture::changed, this, [this] { update(); }); }

signals:
    void changed();

protected:
    QColor m_color;
};

// Lines that sway.
class WavesPicture : public HeroPicture {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double phase MEMBER m_phase NOTIFY changed FINAL)     // from 0 to 1, again and again
public:
    using HeroPicture::HeroPicture;
    void paint(QPainter *painter) override;

private:
    double m_phase = 0;
};

// A glow in the corner and fine stripes.
class PinstripesPicture : public HeroPicture {
    Q_OBJECT
    QML_ELEMENT
public:
    using HeroPicture::HeroPicture;
    void paint(QPainter *painter) override;
};

// A slanting band of light, that somebody moves.
class SheenPicture : public HeroPicture {
    Q_OBJECT
    QML_ELEMENT
public:
    using HeroPicture::HeroPicture;
    void paint(QPainter *painter) override;
};

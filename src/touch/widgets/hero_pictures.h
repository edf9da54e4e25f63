#pragma once
// What moves behind the large coloured blocks at the top of a screen. It is drawn by the processor, so that it shows everywhere.
#include <QQuickPaintedItem>
#include <QtQml/qqmlregistration.h>

class HeroPicture : public QQuickPaintedItem {
    Q_OBJECT
    Q_PROPERTY(QColor color MEMBER m_color NOTIFY changed FINAL)
    Q_PROPERTY(double phase MEMBER m_phase NOTIFY changed FINAL)     // from 0 to 1, again and again
public:
    explicit HeroPicture(QQuickItem *parent = nullptr) : QQuickPaintedItem(parent) { connect(this, &HeroPicture::changed, this, [this] { update(); }); }

signals:
    void changed();

protected:
    QColor m_color;
    double m_phase = 0;
};

// Lines that sway.
class WavesPicture : public HeroPicture {
    Q_OBJECT
    QML_ELEMENT
public:
    using HeroPicture::HeroPicture;
    void paint(QPainter *painter) override;
};

// A glow in the corner, fine stripes, and a sheen that passes now and then.
class PinstripesPicture : public HeroPicture {
    Q_OBJECT
    QML_ELEMENT
public:
    using HeroPicture::HeroPicture;
    void paint(QPainter *painter) override;
};

#pragma once
// Any slip as it comes out of the printer, as wide as its place. It is drawn on another thread, so that it can follow what
// somebody types.
#include "core/async/shared_work.h"
#include "features/printing/escpos.h"
#include "features/printing/text_images.h"
#include <QImage>
#include <QPointer>
#include <QQuickPaintedItem>
#include <QtQml/qqmlregistration.h>

struct SlipContent {
    SlipPaper paper = {};
    std::function<void(EscPos &slip)> write = {};   // on the other thread
};
Q_DECLARE_METATYPE(SlipContent)

class SlipView : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant slip READ slip WRITE setSlip FINAL)          // a SlipContent
    Q_PROPERTY(QString text MEMBER m_text NOTIFY drawn FINAL)        // what is printed on it
public:
    using QQuickPaintedItem::QQuickPaintedItem;
    QVariant slip() const { return QVariant::fromValue(m_slip); }
    void setSlip(const QVariant &slip);
    void paint(QPainter *painter) override;

signals:
    void drawn();

protected:
    void geometryChange(const QRectF &now, const QRectF &before) override;
    void itemChange(ItemChange change, const ItemChangeData &data) override;

private:
    void draw();
    static Task<> drawLatest(QPointer<SlipView> self);
    void fitHeight() { setImplicitHeight(m_picture.isNull() ? 0 : width() * m_picture.height() / m_picture.width()); }

    SlipContent m_slip;
    bool m_isStale = false;
    SharedWork<> m_drawing;
    std::shared_ptr<TextImages> m_images = std::make_shared<TextImages>();
    QImage m_picture, m_scaled;                  // as on paper, and in the pixels of the screen
    QString m_text;
};

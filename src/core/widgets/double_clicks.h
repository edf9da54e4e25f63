#pragma once
#include <QElapsedTimer>
#include <QQuickItem>

// People in a hurry press twice. What has just come up where somebody has pressed takes no press there yet, be it a page, a dialog or
// the next row of a list; a button that is still there counts each press. Enter is alike: after another one, or where a page or dialog
// has just come, it waits until somebody can have read what it answers. Who stops a moving list by a finger presses nothing on it.
void takeDoubleClicksAsOne(QQuickWindow &window);

// Stands in what comes and goes by itself above other things of a page, such as "2 QR orders waiting". What that has moved takes no
// press, either, until somebody can have seen where it lies now.
class MovesPage : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
public:
    using QQuickItem::QQuickItem;
    bool isNew() const;                      // nobody can have seen what it has moved

protected:
    void itemChange(ItemChange change, const ItemChangeData &value) override;

private:
    void look();

    std::optional<qreal> m_height;           // that it takes up, while the page shows,
    QElapsedTimer m_sinceChange;             // and since when
    QMetaObject::Connection m_frames;
};

#pragma once
// Up to six photos of a printed menu, one page each, in the order in which they are read.
#include "core/widgets/page_controller.h"
#include "core/widgets/row_list.h"
#include "features/menu/menu_photo.h"
#include <QtQml/qqmlregistration.h>
#include <QTemporaryDir>
#include <QVariant>

struct MenuPhotos {                                          // in the order of their pages
    QList<QByteArray> jpegs;
};
Q_DECLARE_METATYPE(MenuPhotos)

struct MenuPhotoRow {
    Q_GADGET
    Q_PROPERTY(int photoId MEMBER id FINAL)
    Q_PROPERTY(int number MEMBER number FINAL)               // of the page
    Q_PROPERTY(QString url MEMBER url FINAL)
    Q_PROPERTY(QString problem MEMBER problem FINAL)         // "Too dark"; empty when it is well or kept
public:
    int id = 0, number = 0;
    QString url, problem;
    QString key() const { return QString::number(id); }
    bool operator==(const MenuPhotoRow &) const = default;
};

class MenuPhotosController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *photos READ photos CONSTANT FINAL)
    Q_PROPERTY(int count READ count NOTIFY changed FINAL)
    Q_PROPERTY(int pending MEMBER m_pending NOTIFY changed FINAL)          // picked, but not ready yet
    Q_PROPERTY(bool hasRoom READ hasRoom NOTIFY changed FINAL)
    Q_PROPERTY(QVariant warning READ warning NOTIFY changed FINAL)         // of the first that won't do: {photoId, number, text}
    Q_PROPERTY(QString readLabel READ readLabel NOTIFY changed FINAL)
    Q_PROPERTY(bool canRead READ canRead NOTIFY changed FINAL)
public:
    static constexpr int most = 6;
    using PageController::PageController;
    QAbstractItemModel *photos() { return &m_rows; }
    int count() const { return int(m_photos.size()); }
    bool hasRoom() const { return count() + m_pending < most; }
    QVariant warning() const;
    QString readLabel() const;
    bool canRead() const { return m_pending == 0 && !m_photos.isEmpty(); }
    Q_INVOKABLE void pick();
    Q_INVOKABLE void retake(int photoId);
    Q_INVOKABLE void keep(int photoId);
    Q_INVOKABLE void remove(int photoId);
    Q_INVOKABLE void move(int photoId, int toPhotoId);
    Q_INVOKABLE void startAgain();                                         // without photos
    Q_INVOKABLE QVariant jpegs() const;                                    // for the scan

signals:
    void changed();
    void gaveUp();                                                         // nothing was picked, and nothing is there

protected:
    void start() override { pick(); }

private:
    struct Photo {
        int id = 0;
        QByteArray jpeg;
        PhotoQuality quality = PhotoQuality::Ok;
        bool kept = false;
        QString file = {};                                                 // for the screen
        bool isPoor() const { return quality != PhotoQuality::Ok && !kept; }
    };
    static Task<> pickSome(QPointer<MenuPhotosController> self);
    static Task<> replace(QPointer<MenuPhotosController> self, int photoId);
    static Task<std::optional<Photo>> prepared(QPointer<MenuPhotosController> self, QString path);
    Photo *find(int photoId);
    void show();

    QList<Photo> m_photos;
    RowList<MenuPhotoRow> m_rows;
    QTemporaryDir m_folder;
    int m_pending = 0, m_lastId = 0;
};

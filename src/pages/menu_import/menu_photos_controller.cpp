/*
 * Collects the photos of a menu, prepares each one for the scan and keeps them in page order.
 * pick() and retake() start coroutines that ask for files and send them through prepared(), which
 * makes the JPEG, rates it and writes a copy to a temporary folder for the screen. m_photos is
 * what counts; show() rebuilds the visible rows from it, so a change to the list has to end there.
 * Picked photos that are not ready yet are counted in m_pending: they take up room and hold back
 * reading.
 */
#include "pages/menu_import/menu_photos_controller.h"
#include "core/widgets/qml_type.h"
#include "pages/dialogs/dialogs.h"
#include "pages/forms/photo_choice.h"
#include <QFile>
#include <QUrl>
#include <algorithm>

// Phones take some that only a plug-in can read; without it their own message says so.
static const QStringList photoFiles{"*.jpg", "*.jpeg", "*.png", "*.webp", "*.heic", "*.heif"};

void MenuPhotosController::pick()
{
    if (hasRoom())
        launch(pickSome(this));
    else
        showToast(this, "Up to 6 photos at a time. Remove one to add another.");
}

Task<> MenuPhotosController::pickSome(QPointer<MenuPhotosController> self)
{
    // A lambda, because the room is worked out after the file dialog, when photos may have come or
    // gone.
    const auto room = [self] { return most - self->count() - self->m_pending; };
    QStringList paths = co_await askForFiles(self, "Choose photos of your menu", photoFiles);
    if (!self)
        co_return;
    if (paths.isEmpty() && self->m_photos.isEmpty() && self->m_pending == 0)
        co_return emit self->gaveUp();
    // With four photos there and none pending, 2 places are free: of five picked files the first
    // two stay.
    if (const int free = std::max(0, room()); paths.size() > free) {
        showToast(self, "Only the first " + QString::number(free) + " photos were added (up to 6).");
        paths.resize(free);
    }
    self->m_pending += int(paths.size());
    emit self->changed();
    // One after another, so the pages keep the order in which the dialog returned them.
    for (const QString &path : paths) {
        const std::optional<Photo> photo = co_await prepared(self, path);
        if (!self)
            co_return;
        // Counted down for a failed photo too; otherwise canRead() would stay false and its place
        // would stay taken.
        --self->m_pending;
        if (photo)
            self->m_photos.append(*photo);
        self->show();
    }
}

// Tells about one that can't be used; the others go on.
Task<std::optional<MenuPhotosController::Photo>> MenuPhotosController::prepared(QPointer<MenuPhotosController> self, QString path)
{
    std::exception_ptr failure;
    try {
        Photo photo{.jpeg = co_await prepareScanPhoto(readPhoto(path))};
        photo.quality = co_await checkScanPhoto(photo.jpeg);
        if (!self)
            co_return std::nullopt;
        // Ids only go up and startAgain() does not reset them, so a retaken photo gets a new file
        // name and URL and can't show an old cached picture.
        photo.id = ++self->m_lastId;
        photo.file = self->m_folder.filePath(QString::number(photo.id) + ".jpg");
        QFile file(photo.file);
        // A short write, as on a full disk, counts as failed just like a file that won't open.
        if (!file.open(QFile::WriteOnly) || file.write(photo.jpeg) != photo.jpeg.size())
            throw StorageException("This photo could not be kept. Free some space and try again.");
        co_return photo;
    } catch (...) {
        failure = std::current_exception();
    }
    if (self)
        showToast(self, messageOf(failure), ToastKind::Error);
    co_return std::nullopt;
}

void MenuPhotosController::retake(int photoId)
{
    launch(replace(this, photoId));
}

// It stays where its page is by then.
Task<> MenuPhotosController::replace(QPointer<MenuPhotosController> self, int photoId)
{
    const auto path = co_await askForFile(self, "Choose a photo", photoFiles);
    if (!path || !self)
        co_return;
    const std::optional<Photo> photo = co_await prepared(self, *path);
    // Looked up after the waiting, as the list may have changed meanwhile; if the old photo was
    // removed, the new one is dropped.
    Photo *old = self && photo ? self->find(photoId) : nullptr;
    if (!old)
        co_return;
    *old = *photo;
    self->show();
}

MenuPhotosController::Photo *MenuPhotosController::find(int photoId)
{
    // The pointer is good only until m_photos next grows, shrinks or is reordered.
    const auto photo = std::ranges::find(m_photos, photoId, &Photo::id);
    return photo == m_photos.end() ? nullptr : &*photo;
}

void MenuPhotosController::keep(int photoId)
{
    if (Photo *photo = find(photoId))
        photo->kept = true;
    show();
}

void MenuPhotosController::remove(int photoId)
{
    m_photos.removeIf([photoId](const Photo &photo) { return photo.id == photoId; });
    show();
}

void MenuPhotosController::move(int photoId, int toPhotoId)
{
    // The photo takes the other's place and those between shift: moving A onto C in A, B, C gives
    // B, C, A.
    const Photo *from = find(photoId), *to = find(toPhotoId);
    if (from && to && from != to)
        m_photos.move(from - m_photos.constData(), to - m_photos.constData());
    show();
}

void MenuPhotosController::startAgain()
{
    m_photos.clear();
    show();
    showToast(this, "Take the photos again, one page per photo.");
}

QVariant MenuPhotosController::jpegs() const
{
    MenuPhotos all;
    for (const Photo &photo : m_photos)
        all.jpegs << photo.jpeg;
    return QVariant::fromValue(all);
}

QVariant MenuPhotosController::warning() const
{
    // Only the first poor photo is told about; once it is kept, removed or replaced by a good one,
    // the next comes up.
    const auto photo = std::ranges::find_if(m_photos, &Photo::isPoor);
    if (photo == m_photos.end())
        return {};
    const int number = int(photo - m_photos.begin()) + 1;
    return QVariantMap{{"photoId", photo->id}, {"number", number},
                       {"text", "Photo " + QString::number(number) + (photo->quality == PhotoQuality::Dark ? " is too dark" : " looks blurry")
                                    + ". Prices on it may be misread. " + photoQualityAdvice(photo->quality)}};
}

QString MenuPhotosController::readLabel() const
{
    if (m_pending > 0)
        return QStringLiteral("Getting photos ready…");
    return m_photos.isEmpty() ? QStringLiteral("Add a photo to start")
                              : "Read my menu (" + QString::number(m_photos.size()) + (m_photos.size() == 1 ? " photo)" : " photos)");
}

void MenuPhotosController::show()
{
    std::vector<MenuPhotoRow> rows;
    for (const Photo &photo : m_photos) {
        MenuPhotoRow row;
        row.id = photo.id;
        row.number = int(rows.size()) + 1;
        row.url = QUrl::fromLocalFile(photo.file).toString();
        row.problem = !photo.isPoor() ? "" : photo.quality == PhotoQuality::Dark ? "Too dark" : "Looks blurry";
        rows.push_back(row);
    }
    m_rows.show(std::move(rows));
    emit changed();
}

TILLORA_QML_TYPE("Tillora.Pages", MenuPhotosController)
#include "moc_menu_photos_controller.cpp"

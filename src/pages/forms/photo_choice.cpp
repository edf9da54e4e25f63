/*
 * Lets a form's photo field pick a local file, show it at once and upload it in the background.
 * choose() reads, compresses and uploads the file, then hands the new address to the target, while
 * show() keeps the field's preview and busy state in step. The field may go during a wait, so the
 * coroutine shares ownership of the target and checks its QPointer before it touches the field
 * again.
 */
#include "pages/forms/photo_choice.h"
#include "core/widgets/qml_type.h"
#include "features/media/photo.h"
#include "pages/dialogs/dialogs.h"
#include <QFile>
#include <QUrl>

TILLORA_QML_TYPE("Tillora.Pages", PhotoChoice)

namespace {

// The two connection errors leave the try block and get the advice below; anything else keeps its
// own message.
QString reasonOf(const std::exception_ptr &error)
{
    try {
        std::rethrow_exception(error);
    } catch (const NetworkException &) {
    } catch (const TimeoutAppException &) {
    } catch (...) {
        return messageOf(error);
    }
    return QStringLiteral("Connect to the internet to add a photo.");
}

}

Task<std::optional<QString>> pickPhoto(const QObject *page)
{
    co_return co_await askForFile(page, QStringLiteral("Choose a photo"), {"*.jpg", "*.jpeg", "*.png", "*.webp"});
}

QByteArray readPhoto(const QString &path)
{
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        throw ValidationException(QStringLiteral("This photo can't be read."));
    return file.readAll();
}

void PhotoChoice::pick()
{
    if (!m_busy)
        launch("photo", choose(this, m_target.value<std::shared_ptr<PhotoTarget>>()));
}

void PhotoChoice::remove()
{
    // Without this flag shown() would fall back to m_url as soon as the picked file is cleared.
    m_removed = true;
    show({}, false);
    m_target.value<std::shared_ptr<PhotoTarget>>()->changed({});
}

void PhotoChoice::show(const QString &picked, bool busy)
{
    m_picked = picked;
    m_busy = busy;
    emit changed();
}

Task<> PhotoChoice::choose(QPointer<PhotoChoice> field, std::shared_ptr<PhotoTarget> target)
{
    const auto path = co_await pickPhoto(field);
    if (!path || !field)
        co_return;
    // Remembered so that a failed upload after a removal leaves the field empty again instead of
    // bringing back m_url.
    const bool wasRemoved = field->m_removed;
    std::exception_ptr failure;
    try {
        const QByteArray photo = readPhoto(*path);
        field->m_removed = false;
        field->show(QUrl::fromLocalFile(*path).toString(), true);
        target->changed(co_await target->upload(co_await compressPhoto(photo)));
    } catch (...) {
        failure = std::current_exception();
    }
    if (!field)
        co_return;
    if (failure) {
        field->m_removed = wasRemoved;
        showToast(field, reasonOf(failure), ToastKind::Error);
    }
    // A failure drops the preview; success keeps the picked file in sight and only ends the busy
    // state.
    field->show(failure ? QString() : field->m_picked, false);
}

#include "moc_photo_choice.cpp"

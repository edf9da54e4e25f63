/*
 * Reads the latest release and the minimum build from the server, downloads the installer and
 * starts it. For check and minBuild an unreachable server simply means no answer, while download
 * and install throw. The path that download returns, after the SHA-256 matched, is what install
 * expects. The installer is started by a separate process that first waits for this program to
 * end.
 */
#include "features/updates/windows_updater.h"
#include "core/env.h"
#include "core/errors/errors.h"
#include "core/network/http_client.h"
#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDir>
#include <QProcess>
#include <QRegularExpression>

using namespace std::chrono_literals;

const qint64 ownBuild = TILLORA_BUILD;

// The whole text has to match, not just a part of it.
static bool isLike(const QString &text, QStringView form)
{
    return QRegularExpression(QRegularExpression::anchoredPattern(form)).match(text).hasMatch();
}

std::optional<WindowsRelease> WindowsRelease::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto version = textAt(json, "version"), file = textAt(json, "file"), sha256 = textAt(json, "sha256");
    const auto build = wholeAt(json, "build");
    // The file name becomes part of an address and of a path in the temporary folder, so the form
    // admits no slashes. The digest must be in lower case because toHex writes it so, and download
    // compares the two as text. Size and notes may be missing.
    if (!version || !build || !file || !isLike(*file, u"Tillora-Setup-[0-9.]+-[0-9]+\\.exe") || !sha256 || !isLike(*sha256, u"[0-9a-f]{64}"))
        return std::nullopt;
    return WindowsRelease{.version = *version, .build = *build, .file = *file, .sha256 = sha256->toLatin1(),
                          .size = wholeAt(json, "size").value_or(0), .notes = textAt(json, "notes")};
}

QStringList installerLaunch(const QString &path, qint64 pid)
{
    static const QRegularExpression quotes(QStringLiteral("(['‘’‚‛])"));     // each of them ends a text there
    // A running program's file can't be replaced, hence the wait for its process; after 120
    // seconds the installer starts anyway. A process that has already ended is no error. Quotes in
    // the path are doubled, so that "O'Neil" becomes "O''Neil" and stays inside the quoted text.
    const QString script = QStringLiteral("Wait-Process -Id %1 -Timeout 120 -ErrorAction SilentlyContinue; Start-Sleep -Seconds 1; Start-Process -FilePath '").arg(pid)
                         + QString(path).replace(quotes, QStringLiteral("\\1\\1"))
                         + QStringLiteral("' -ArgumentList '/VERYSILENT','/SUPPRESSMSGBOXES','/NORESTART','/LOG'");
    // -EncodedCommand takes Base64 of UTF-16 with the low byte first, so "W" becomes 57 00 in hex.
    // It also spares the script any quoting on its way through cmd.
    QByteArray utf16;
    for (const QChar letter : script)
        utf16.append(char(letter.cell())).append(char(letter.row()));
    // The empty one is the title of a window, without which "start" takes the program for it.
    return {"/c", "start", "", "/min", "powershell", "-NoProfile", "-WindowStyle", "Hidden", "-EncodedCommand", QString::fromLatin1(utf16.toBase64())};
}

std::shared_ptr<WindowsUpdater> WindowsUpdater::build(Providers &providers)
{
    return std::make_shared<WindowsUpdater>(providers.get<Env>()->server, providers.get<HttpClient>());
}

QUrl WindowsUpdater::addressOf(const QString &file) const
{
    return QUrl(m_server.toString(QUrl::StripTrailingSlash) + "/downloads/windows/" + file);
}

Task<std::optional<Json>> WindowsUpdater::read(QString file, std::chrono::seconds limit)
{
    const auto self = shared_from_this();
    try {
        const HttpClient::Reply reply = co_await m_http->send("GET", QNetworkRequest(addressOf(file)), {}, limit);
        // Any other status ends in the same empty result as a failed request.
        if (reply.status == 200)
            co_return parseJson({reply.body.data(), size_t(reply.body.size())});
    } catch (const AppException &) {         // the next check may reach it
    }
    co_return std::nullopt;
}

Task<std::optional<WindowsRelease>> WindowsUpdater::check()
{
    const auto self = shared_from_this();
    const auto json = co_await read("latest.json", 20s);
    const auto release = json ? WindowsRelease::fromJson(*json) : std::nullopt;
    // A release with the same build as this program isn't offered.
    co_return release && release->build > ownBuild ? release : std::nullopt;
}

Task<std::optional<qint64>> WindowsUpdater::minBuild()
{
    const auto self = shared_from_this();
    const auto json = co_await read("policy.json", 10s);
    co_return json ? wholeAt(membersOf(&*json), "minBuild") : std::nullopt;
}

Task<QString> WindowsUpdater::download(WindowsRelease release, Progress progress)
{
    const auto self = shared_from_this();
    QFile file(QDir::tempPath() + '/' + release.file);
    // Removes the partial file however this function is left, until the guard is dismissed at the
    // end.
    auto unlessWhole = qScopeGuard([&file] { file.remove(); });
    if (!file.open(QFile::WriteOnly))
        throw StorageException(file.errorString());
    QCryptographicHash digest(QCryptographicHash::Sha256);
    qint64 received = 0;
    // The digest covers what was received, not what reached the disk: after a short write it would
    // still match, so writing is tracked separately.
    bool isKept = true;
    const auto take = [&](const QByteArray &piece, qint64 whole) {
        digest.addData(piece);
        isKept &= file.write(piece) == piece.size();
        received += piece.size();
        // The length given with the piece comes first, then the size from the release. If neither
        // is known, no progress is reported. 30 of 120 bytes give 0.25.
        if (const qint64 expected = whole > 0 ? whole : release.size; expected > 0)
            progress(double(received) / double(expected));
    };
    const int status = co_await m_http->receive(QNetworkRequest(addressOf(release.file)), take, 60s);
    if (status != 200)
        throw NetworkException(QStringLiteral("Download failed (%1).").arg(status));
    // Flushing brings out write errors that buffering has held back until now.
    if (!isKept || !file.flush())            // the disk is full
        throw StorageException(file.errorString());
    file.close();
    // Compared before the guard is dismissed, so a file that doesn't match is deleted.
    if (digest.result().toHex() != release.sha256)
        throw ValidationException("The update did not download correctly. Try again.");
    unlessWhole.dismiss();
    co_return QDir::toNativeSeparators(file.fileName());
}

void WindowsUpdater::install(const QString &path)
{
    // Detached, because it has to outlive this program, whose process id it waits for.
    if (!QProcess::startDetached("cmd", installerLaunch(path, QCoreApplication::applicationPid())))
        throw StorageException("The installer could not be started.");
}

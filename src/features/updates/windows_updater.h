#pragma once
// The installers that lie on the cloud account's server: which is the newest, how one gets here, and how it takes over.
#include "core/async/task.h"
#include "core/json/json.h"
#include "core/providers.h"
#include <QUrl>

class HttpClient;

extern const qint64 ownBuild;                // of this program; only larger ones are newer

struct WindowsRelease {
    QString version;
    qint64 build = 0;
    QString file;                            // "Tillora-Setup-1.4.0-43.exe"
    QByteArray sha256;                       // in hexadecimal
    qint64 size = 0;                         // bytes; 0: unknown
    std::optional<QString> notes = {};

    static std::optional<WindowsRelease> fromJson(const Json &value);
    bool operator==(const WindowsRelease &) const = default;
};

// For "cmd": runs the installer, silently, once the process has ended.
QStringList installerLaunch(const QString &path, qint64 pid);

class WindowsUpdater : public std::enable_shared_from_this<WindowsUpdater> {
public:
    WindowsUpdater(const QUrl &server, std::shared_ptr<HttpClient> http) : m_server(server), m_http(std::move(http)) {}
    static std::shared_ptr<WindowsUpdater> build(Providers &providers);
    virtual ~WindowsUpdater() = default;

    // Nothing where there is none, or nobody answers.
    Task<std::optional<WindowsRelease>> check();             // one that is newer than this program
    Task<std::optional<qint64>> minBuild();                  // older programs may not bill any more

    // Gives where it lies now. Throws a ValidationException when it isn't what the release says.
    using Progress = std::function<void(double share)>;
    Task<QString> download(WindowsRelease release, Progress progress);

    virtual void install(const QString &path);               // once this program has ended

private:
    Task<std::optional<Json>> read(QString file, std::chrono::seconds limit);
    QUrl addressOf(const QString &file) const;

    QUrl m_server;
    std::shared_ptr<HttpClient> m_http;
};

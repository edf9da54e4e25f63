#include <QFileInfo>
#include <QLibrary>

int main(int argc, char **argv)
{
    QLibrary app(QFileInfo(QString::fromLocal8Bit(argv[0])).absolutePath() + "/data/app.so");
    using Main = int (*)(int, char **);
    const auto run = reinterpret_cast<Main>(app.resolve("tilloraMain"));
    if (!run) {
        qCritical("%s", qPrintable(app.errorString()));
        return 1;
    }
    return run(argc, argv);
}

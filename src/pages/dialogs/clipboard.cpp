/*
 * Puts a text on the system clipboard and confirms it with a toast, for C++ callers and, through a
 * singleton, for QML.
 */
#include "pages/dialogs/clipboard.h"
#include "core/widgets/qml_type.h"
#include "pages/dialogs/dialogs.h"
#include <QClipboard>
#include <QGuiApplication>

void copyText(const QObject *page, const QString &label, const QString &text)
{
    QGuiApplication::clipboard()->setText(text);
    showToast(page, label + " copied");
}

TILLORA_QML_TYPE("Tillora.Pages", Clipboard)
#include "moc_clipboard.cpp"

#pragma once
// Rows of a spreadsheet, or a table that an AI chat wrote from photos of the menu.
#include "pages/menu_import/menu_import_controller.h"
#include <QtQml/qqmlregistration.h>

class MenuPasteController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString text MEMBER m_text WRITE setText NOTIFY changed FINAL)
    Q_PROPERTY(QString found READ found NOTIFY changed FINAL)             // empty while there are no rows
    Q_PROPERTY(bool sure MEMBER m_sure NOTIFY changed FINAL)              // of the columns
    Q_PROPERTY(int count MEMBER m_count NOTIFY changed FINAL)       // of dishes
    Q_PROPERTY(QString checkLabel READ checkLabel NOTIFY changed FINAL)
public:
    using PageController::PageController;
    void setText(const QString &text);
    QString found() const;
    QString checkLabel() const;
    Q_INVOKABLE void paste();
    Q_INVOKABLE void showExample();
    Q_INVOKABLE void copyInstructions();
    Q_INVOKABLE void openChat(const QString &address);                    // with the instructions ready to be pasted
    Q_INVOKABLE QVariant table() const { return QVariant::fromValue(ImportTable{.rows = m_rows}); }

signals:
    void changed();

protected:
    void start() override {}

private:
    QString m_text;
    QList<QStringList> m_rows;
    QStringList m_fields;
    bool m_sure = false;
    int m_count = 0;
};

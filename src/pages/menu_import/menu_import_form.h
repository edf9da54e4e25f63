#pragma once
// A whole menu at once, pasted from a spreadsheet. What was read shows while it is typed.
#include "features/account/account.h"
#include "features/menu/menu_table.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class MenuImportForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by MenuImport.")
    Q_PROPERTY(QString text MEMBER m_text WRITE setText NOTIFY changed FINAL)
    Q_PROPERTY(QString summary READ summary NOTIFY changed FINAL)            // "4 dishes ready"; empty while there is no text
    Q_PROPERTY(QString taxNote READ taxNote NOTIFY changed FINAL)            // where the dishes come without GST; else empty
    Q_PROPERTY(QStringList problems READ problems NOTIFY changed FINAL)      // the first of them
    Q_PROPERTY(QStringList dishes READ dishes NOTIFY changed FINAL)          // the first of them, and how many more there are
    Q_PROPERTY(QString importLabel READ importLabel NOTIFY changed FINAL)
    Q_PROPERTY(bool canImport READ canImport NOTIFY changed FINAL)
public:
    explicit MenuImportForm(Restaurant restaurant) : m_restaurant(std::move(restaurant)) {}
    void setText(const QString &text);
    QString summary() const;
    QString taxNote() const;
    QStringList problems() const { return m_read.problems.first(std::min<qsizetype>(8, m_read.problems.size())); }
    QStringList dishes() const;
    QString importLabel() const;
    bool canImport() const { return !m_read.rows.isEmpty() && !m_importing; }
    Q_INVOKABLE void paste();
    Q_INVOKABLE void showExample();
    Q_INVOKABLE void importAll();

signals:
    void changed();

private:
    static Task<> run(QPointer<MenuImportForm> self);

    const Restaurant m_restaurant;
    QString m_text;
    ImportResult m_read;
    bool m_importing = false;
};

// Opens it over a page:  onClicked: MenuImport.open(page, page.restaurantId)
class MenuImport : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
public:
    using QObject::QObject;
    Q_INVOKABLE void open(const QObject *page, const QString &restaurantId) const;
};

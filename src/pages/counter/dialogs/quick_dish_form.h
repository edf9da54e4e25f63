/*
 * Holds the request for a quick dish and offers QML what to choose from, with checks for what is
 * typed. The properties are constant while the dialog is open; the typed name and price stay with
 * QML, which passes them along with each call.
 */
#pragma once
#include "features/selling/bill_flow_host.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// A dish that is not on the menu, and may be kept there.
class QuickDishForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QVariantList types READ types CONSTANT FINAL)             // these two as {value, text}
    Q_PROPERTY(QVariantList categories READ categories CONSTANT FINAL)
    Q_PROPERTY(bool canKeep READ canKeep CONSTANT FINAL)                 // on the menu
    Q_PROPERTY(QString firstCategory READ firstCategory CONSTANT FINAL)
public:
    explicit QuickDishForm(QuickDishRequest request) : m_request(std::move(request)) {}
    QString symbol() const { return m_request.symbol.trimmed(); }
    QVariantList types() const;
    QVariantList categories() const;
    bool canKeep() const { return m_request.canSaveToMenu; }
    // Empty if the menu has no categories.
    QString firstCategory() const;
    Q_INVOKABLE bool accepts(const QString &name, const QString &price) const;
    Q_INVOKABLE QString addLabel(const QString &price) const;
    // The category counts only if keep is set.
    Q_INVOKABLE void add(const QString &name, const QString &price, int type, bool keep, const QString &category);

private:
    QuickDishRequest m_request;
};

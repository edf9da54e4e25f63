/*
 * Declares what can be edited of a station and the form around it. The form fills in the steps of
 * FormOf with the menu's rules: the default station can be neither deleted nor stripped of its
 * mark here, which write and mayRemove both ask isDefault about.
 */
#pragma once
// One station of the kitchen.
#include "features/menu/menu_models.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct StationValues {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(bool usual MEMBER usual FINAL)                // the default one
public:
    QString name;
    bool usual = false;
    bool operator==(const StationValues &) const = default;
};

class StationForm : public FormOf<StationValues> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString stationId MEMBER m_stationId FINAL)               // empty: a new one
    Q_PROPERTY(bool isDefault READ isDefault NOTIFY changed FINAL)       // as stored: it stays so until another one is
public:
    using FormOf::FormOf;
    // Without the first test, a new station would count as the default in a menu that has none, as
    // both ids would be empty.
    bool isDefault() const { return !m_stationId.isEmpty() && m_stationId == m_menu->defaultStationId; }

protected:
    void start() override;
    void update() override;
    // For the default station a write to `usual` is answered with true but never reaches
    // FormOf::write, so the draft keeps its value.
    bool write(const QString &field, const QVariant &value) override { return (field == u"usual" && isDefault()) || FormOf::write(field, value); }
    bool maySave() override { return may("menu", "change the menu"); }
    bool mayRemove() override { return !isDefault() && maySave(); }
    Errors check() const override;
    Task<QVariant> store(StationValues draft) override;
    void stored(const QVariant &result) override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    Shown<Menu> m_menu;
    QString m_stationId;
};

/*
 * Ties a photo field to a record form. A chosen JPEG goes to the repository's uploadImage under
 * the restaurant's id, and a key reported through changed becomes the form's `image` value.
 */
#include "pages/menu/menu_photo.h"
#include "features/data/restaurant_data_repository.h"

namespace {

class MenuPhoto : public PhotoTarget {
public:
    MenuPhoto(RecordForm *form, std::shared_ptr<RestaurantDataRepository> data, QString restaurantId)
        : m_form(form), m_data(std::move(data)), m_restaurantId(std::move(restaurantId)) {}
    [[clang::coro_wrapper]] Task<QString> upload(QByteArray jpeg) override { return m_data->uploadImage(m_restaurantId, std::move(jpeg), "image/jpeg"); }
    void changed(const QString &key) override
    {
        // The target is shared through a QVariant and can outlive the form; the QPointer is then
        // null and the key is dropped.
        if (m_form)
            m_form->set("image", key);
    }

private:
    const QPointer<RecordForm> m_form;
    const std::shared_ptr<RestaurantDataRepository> m_data;
    const QString m_restaurantId;
};

}

QVariant menuPhotoOf(RecordForm *form, Providers &providers, const QString &restaurantId)
{
    return QVariant::fromValue<std::shared_ptr<PhotoTarget>>(std::make_shared<MenuPhoto>(form, providers.get<RestaurantDataRepository>(), restaurantId));
}

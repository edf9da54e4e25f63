/*
 * Finds the sentence for a caught error by throwing it again and sorting it by type.
 */
#include "core/errors/errors.h"

QString messageOf(const std::exception_ptr &error)
{
    try {
        std::rethrow_exception(error);
    } catch (const AppException &e) {
        // Caught before std::exception, its base, which would hide the sentence.
        return e.message;
    } catch (const std::exception &e) {
        qWarning("%s", e.what());
        return UnknownAppException().message;
    } catch (...) {
        return UnknownAppException().message;
    }
}

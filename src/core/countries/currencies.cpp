/*
 * Holds the fixed list of currencies on offer, built at the first call and shared by all callers,
 * so references into it stay good while the program runs.
 */
#include "core/countries/currencies.h"

const std::vector<Currency> &currencies()
{
    // QString reads these literals as UTF-8, so the file must stay in that encoding for ₹, € and
    // £.
    static const std::vector<Currency> all = {
        {"INR", "₹ INR · Indian rupee"},
        {"USD", "$ USD · US dollar"},
        {"EUR", "€ EUR · Euro"},
        {"GBP", "£ GBP · British pound"},
        {"AED", "AED · UAE dirham"},
        {"SAR", "SAR · Saudi riyal"},
        {"QAR", "QAR · Qatari riyal"},
        {"SGD", "SGD · Singapore dollar"},
        {"MYR", "MYR · Malaysian ringgit"},
        {"PHP", "PHP · Philippine peso"},
        {"THB", "THB · Thai baht"},
        {"AUD", "AUD · Australian dollar"},
        {"NZD", "NZD · New Zealand dollar"},
        {"CAD", "CAD · Canadian dollar"},
        {"LKR", "LKR · Sri Lankan rupee"},
        {"NPR", "NPR · Nepalese rupee"},
        {"BDT", "BDT · Bangladeshi taka"},
        {"KZT", "KZT · Kazakhstani tenge"},
        {"ZAR", "ZAR · South African rand"},
        {"KES", "KES · Kenyan shilling"},
        {"NGN", "NGN · Nigerian naira"},
    };
    return all;
}

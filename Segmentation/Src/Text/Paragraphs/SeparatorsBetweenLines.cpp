#include "Text/Paragraphs/SeparatorsBetweenLines.h"

namespace Velmora::Paragraphs {

bool CSeparatorsBetweenLines::HasSeparatorBetween(
    const CLineDocumentModelObject& above, const CLineDocumentModelObject& below) const
{
    const int top = above.GetRect().bottom, bottom = below.GetRect().top;
    for (auto separator = std::ranges::lower_bound(Separators, top, {}, &CSeparatorVariant::GetTop);
         separator != Separators.end() && separator->GetTop() < bottom; ++separator) {
        if (separator->GetBottom() <= bottom)
            return true;
    }
    return false;
}

}

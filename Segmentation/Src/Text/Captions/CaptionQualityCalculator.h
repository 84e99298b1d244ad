#pragma once

#include "Text/Captions/Caption.h"

namespace Velmora {

// Rates how much some paragraphs look like a caption, and not like rows of a table or a stray label: no wide gaps
// between the words, no rule between the lines, and a width of a few line heights.
class CCaptionQualityCalculator {
public:
    // The page is lent. The line height is that of the text around, in pixels and positive.
    CCaptionQualityCalculator(const CPageContent& content, int lineHeight);

    CQuality CalculateQuality(const CCaption& caption) const;

private:
    CQuality calculateSeparatorsQuality(const CCaption& caption) const;

    const CPageContent& content;
    const int lineHeight;
};

}

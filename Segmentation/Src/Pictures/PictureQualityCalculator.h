#pragma once

#include "Pictures/Quality/TextLikeness.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// Judges how much a rectangle of the page looks like a picture, and how little like text. Each question stands for
// itself; who needs several multiplies the answers.
class CPictureQualityCalculator {
public:
    // The page is lent. The usual height of its text lines is in pixels; -1: unknown.
    CPictureQualityCalculator(const Corvaine::IPageObjects& page, int textHeight);

    // All in one, for who has only the words in the rectangle.
    CQuality CalculateQuality(const CSRect& rect, const CWords& words) const;

    // Whether it is large enough.
    CQuality CalculateSizeQuality(const CSRect& rect) const;
    // How little of it the text lines fill beside what is drawn, and how they stand in it. It may be known to be an
    // image, or to hold pictures of the source document; more text is allowed then.
    CQuality CalculateAreaQuality(const CSRect& rect, bool isImage, bool hasXPictures, const CLines& lines) const;
    // How few sure words there are.
    CQuality CalculateTextWordsCountQuality(const CWords& words, bool isImage) const;
    // The worst if words of the source document lie loose in the rectangle, else the best.
    CQuality CalculateTextLayerQuality(const CSRect& rect) const;

    // How much a line or a paragraph looks like text. The line is compared with a text height of its own.
    CQuality CalculateLineTextQuality(const CLineFragment& line, int height) const;
    CQuality CalculateParagraphTextQuality(const CParagraphDocumentModelObject& paragraph) const;

private:
    CRegionPtr createSourceObjectsRegion(const CSRect& rect) const;

    const Corvaine::IPageObjects& page;
    const CPageContent& content;
    const int textHeight;
    const CTextLikeness likeness;
    const bool isSpecialLanguage, isSourceText;
};

}

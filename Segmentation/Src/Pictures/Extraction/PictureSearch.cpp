/*
 * Gathers what the steps of a picture search read, and rates how surely each paragraph is text.
 * The constructor filters the caller's words and the page's pictures, drawings and textures by
 * place and size, then rates the paragraphs. The ratings read the words gathered before, so that
 * order must stay.
 */
#include "Pictures/Extraction/PictureSearch.h"

#include "Pictures/PictureQualityCalculator.h"
#include "Pictures/Quality/Drawings.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

// Members are set in the order of their declaration: Region refers to the clone in OwnRegion, and
// Rect is taken from Region. Moving a declaration would read a member before it is set.
CPictureSearch::CPictureSearch(const CPicturesSearchArea& area, const CPagePtr& page)
    : Page(page),
      Content(*page->GetContent()),
      OwnRegion(area.Region->Clone()),
      Region(*OwnRegion),
      Rect(GetRegionRect(Region)),
      TextHeight(area.TextHeight),
      IsSourceText(page->GetLanguageInfo()->TextType == Corvaine::TT_Source),
      TableRects(area.TableRects)
{
    Vtl::CheckInternal(TextHeight > 0);
    Words.Reserve(area.Words.Size());
    for (const CWordFragment* word : area.Words) {
        if (Contains(Rect, word->GetRect()) && RegionContains(Region, *word))
            Words.Add(word);
    }
    for (const CWordFragment* picture : CollectObjectsInRect(*Content.PictureFragments, Rect))
        XPictures.Add(picture);
    const auto addDrawing = [&](const CRectangularArea* object) {
        // The shorter side counts: at a text height of 20 a rule of 300 by 39 is left out, a
        // square of 40 is kept.
        if (std::min(object->GetRect().Width(), object->GetRect().Height()) >= 2 * TextHeight)
            Drawings.Add(object->GetRect());
    };
    std::ranges::for_each(CollectDrawings(Content, Rect), addDrawing);
    std::ranges::for_each(CollectObjectsInRect(*Content.TextureAreas, Rect), addDrawing);

    const CPictureQualityCalculator calculator(*page, TextHeight);
    Paragraphs.Reserve(area.Paragraphs.Size());
    for (const auto& paragraph : area.Paragraphs) {
        // For source text the words are not rated, so only the paragraph's own quality, coverage
        // and shape can lower the result.
        const CQuality wordsQuality =
            IsSourceText ? CQuality::BestQuality : calculator.CalculateParagraphTextQuality(*paragraph);
        Paragraphs.Add({paragraph, rateParagraph(*paragraph, wordsQuality)});
    }
}

// Much that was left over within a paragraph makes it doubtful.
CQuality CPictureSearch::rateCoverage(const CSRect& paragraph) const
{
    long long covered = 0;
    for (const CWordFragment* word : CollectObjectsInRect(Words, paragraph)) {
        const long long overlap = GetArea(word->GetRect() & paragraph);
        // The mean of the word's own area and its rectangle: with 600 of its area in an overlap of
        // 1000, it covers 800.
        covered += (GetAreaInRect(*word, paragraph) + overlap) / 2;
    }
    return CalculateDescendingQuality(covered, 0, GetArea(paragraph) / 4);
}

CQuality CPictureSearch::rateParagraph(const CParagraphDocumentModelObject& paragraph, CQuality wordsQuality) const
{
    constexpr CQuality leastOfParagraph(682);
    const int quarter = TextHeight / 4, width = paragraph.GetRect().Width(), height = paragraph.GetRect().Height();
    const int lineHeight = paragraph.GetLineHeight(), gap = paragraph.GetInterlineGap();
    // The factors are multiplied, so one bad measure is enough to make a paragraph doubtful. At a
    // text height of 20 the ramp for the height runs from 5 to 15, for the longer side from 5 to
    // 25, and for tall lines from 80 to 320.
    const CQuality quality = wordsQuality * (paragraph.GetQuality() | leastOfParagraph) *
                             rateCoverage(paragraph.GetRect()) *
                             CalculateAscendingQuality(height, quarter, 3 * TextHeight / 4) *
                             CalculateAscendingQuality(std::max(width, height), quarter, 5 * TextHeight / 4) *
                             (CalculateAscendingQuality(lineHeight, -quarter, quarter) *
                                 CalculateDescendingQuality(lineHeight, 4 * TextHeight, 16 * TextHeight));
    // Here -1 stands for no gap to rate. Passed on, it would count as lines that overlap by a
    // pixel and lower the quality.
    if (gap == -1)
        return quality;
    return quality * (CalculateDescendingQuality(gap, 4 * lineHeight, 16 * lineHeight) *
                         CalculateAscendingQuality(gap, -lineHeight / 4, lineHeight / 4));
}

}

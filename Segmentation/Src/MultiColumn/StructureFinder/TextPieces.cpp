/*
 * Turns what stands in a region into words for dividing it into columns. Fragments are joined to
 * lines, these are split into pieces, and the usual height of the wide pieces decides whether
 * there is text at all and which pieces are too tiny to count. Each remaining piece may become a
 * word, as a rectangle or with the shape of its ink, clipped to the region and given a quality and
 * perhaps a kernel. Last, words inside drawings are removed.
 */
#include "MultiColumn/StructureFinder/TextPieces.h"

#include "Lines/LineFragmentsSplitter.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

using CPieces = CLineFragmentsSplitter::CFragments;
using CPieceWords = Vtl::CArray<Vtl::CPtr<CDivisionWord>>;

constexpr int minTextHeight = 4; // pixels
constexpr CQuality minTextQuality(512), minMarkQuality(513);

// Serves one search: it keeps references to the page's content and to the region, which must
// outlive it, and Find sets lineOverlap before the words are created.
class CTextPiecesFinder {
public:
    CTextPiecesFinder(const Corvaine::IPageObjects& page, const Image::IRegion& region)
        : content(*page.GetContent()),
          region(region),
          rect(GetRegionRect(region)),
          isSourceText(page.GetLanguageInfo()->TextType == Corvaine::TT_Source),
          languageGroup(page.GetLanguageInfo()->GetLanguageGroup())
    {
    }

    std::optional<CTextPieces> Find()
    {
        const Vtl::CPtr<CLineFragments> lines = buildLines();
        CPieces pieces = CLineFragmentsSplitter(content.GetResolution()).Split(CPieces(lines->begin(), lines->end()));
        const int height = getUsualHeight(pieces);
        // This also catches the 0 that stands for no wide pieces.
        if (height < minTextHeight)
            return std::nullopt;

        CTextPieces found;
        std::erase_if(pieces, [&](const auto& piece) {
            const CSRect& rect = piece->GetRect();
            // At a usual height of 20, a piece of 9 by 9 pixels is tiny, one of 10 by 3 is not.
            // Tiny pieces are dropped in any case; they live on as marks only if they pass for
            // punctuation and lie wholly in the region.
            const bool isTiny = 2 * std::max(rect.Width(), rect.Height()) < height;
            if (isTiny && getMarkQuality(*piece) >= minMarkQuality && region.ContainsRect(rect))
                found.Marks.Add(rect);
            return isTiny;
        });
        // Measured on the lines before they were split, and needed by narrowToLine as soon as
        // createWords runs.
        lineOverlap = isSourceText ? measureLineOverlap(*lines) : 0;
        found.Words = createWords(pieces);
        return found;
    }

private:
    bool isHieroglyphic() const { return Glossaro::IsHieroglyphicLanguageGroup(languageGroup); }

    Vtl::CPtr<CLineFragments> buildLines() const
    {
        CWords words = CollectObjectsInRect(*content.WordFragments, rect);
        std::erase_if(words, [&](const CWordFragment* word) {
            return word->IsInverted || IsSourcePicture(*word) || !RegionIntersects(region, *word) ||
                   isInTextLayer(*word);
        });
        const CQuality minWhiteQuality(isHieroglyphic() ? 513 : 615);
        CObstacles obstacles;
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(content, rect, true, SK_Black | SK_Gradient | SK_White))
            if (!separator.IsWhite() || separator.GetQuality() >= minWhiteQuality)
                obstacles.Add(&separator.GetSeparator());
        const Vtl::rational maxGap = isSourceText                           ? Vtl::rational(4, 10)
                                     : languageGroup == Glossaro::LG_Arabic ? Vtl::rational(1)
                                                                            : Vtl::rational(3, 2);
        return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
            ->BuildLines(words, obstacles, {.MaxGap = maxGap});
    }

    // Something that is hardly a word, such as a dot, inside a word of the source document.
    bool isInTextLayer(const CWordFragment& fragment) const
    {
        constexpr CQuality maxQuality(256);
        const CSRect& rect = fragment.GetRect();
        const int x = GetCenterX(rect), y = GetCenterY(rect);
        return fragment.TextQuality <= maxQuality &&
               std::ranges::any_of(content.TextLayerFragments, [&](const auto& words) {
                   // The pixel at the centre picks the candidates: a word that contains the whole
                   // fragment must cover it.
                   return std::ranges::any_of(CollectObjectsInRect(*words, {x, y, x + 1, y + 1}),
                       [&](const CWordFragment* word) { return Contains(word->GetRect(), rect); });
               });
    }

    // Of pieces that are wide enough to be more than a word. 0: there are none.
    static int getUsualHeight(const CPieces& pieces)
    {
        Vtl::CArray<int> heights;
        for (const auto& piece : pieces) {
            const CSRect& rect = piece->GetRect();
            // At a height of 20, a piece must be wider than 80 pixels. The median then keeps a few
            // large headings from raising the result.
            if (piece->GetTextQuality() >= minTextQuality && rect.Width() > 4 * rect.Height())
                heights.Add(rect.Height());
        }
        return heights.empty() ? 0 : GetMedian(std::move(heights));
    }

    // The words of a source document reach from the highest to the lowest letters that its font might have, so lines
    // overlap. The median counts each line with every other one in its columns, near or far: only a text of few lines
    // has another than 0.
    static int measureLineOverlap(const CLineFragments& lines)
    {
        const auto shareColumns = [](const CSRect& a, const CSRect& b) {
            return 2 * GetHorzOverlap(a, b) > std::max(a.Width(), b.Width());
        };
        Vtl::CArray<int> overlaps;
        for (const auto& line : lines)
            for (const CLineFragment* const other : CollectObjectsInRect(lines, line->GetRect()))
                if (other != &*line && shareColumns(line->GetRect(), other->GetRect()))
                    overlaps.Add(GetVertOverlap(line->GetRect(), other->GetRect()));

        // So far the list holds only overlaps, two for each pair of lines. From here zeros are
        // added: one for each other line that stands apart, or a single one for a line with no
        // other in its columns. Three lines that each overlap the next by 4 pixels give four 4s
        // and two 0s, so 4; five such lines give eight 4s and twelve 0s, so 0.
        const int overlapsCount = overlaps.Size();
        for (const auto& line : lines) {
            int apartCount = 0;
            bool isAlone = true;
            for (const auto& other : lines) {
                if (other == line || !shareColumns(line->GetRect(), other->GetRect()))
                    continue;
                isAlone = false;
                apartCount += !Intersects(line->GetRect(), other->GetRect());
            }
            overlaps.insert(overlaps.end(), isAlone ? 1 : apartCount, 0);
            // Once zeros outnumber the overlaps, the median can only be 0.
            if (overlaps.Size() > 2 * overlapsCount) // soon so, for most lines stand apart
                return 0;
        }
        return overlaps.empty() ? 0 : GetMedian(std::move(overlaps));
    }

    // Only a lone fragment can be a mark.
    static CQuality getMarkQuality(const CLineFragment& piece)
    {
        const auto& fragments = piece.GetWordFragments();
        return fragments.Size() == 1 ? fragments[0]->PunctuationQuality : CQuality::WorstQuality;
    }

    CPieceWords createWords(const CPieces& pieces) const
    {
        CLineFragments clearPieces;
        for (const auto& piece : pieces)
            if (piece->GetTextQuality() >= CQuality(716))
                clearPieces.Add(piece);

        CPieceWords words;
        for (const auto& piece : pieces) {
            const CQuality quality = piece->GetTextQuality();
            Vtl::CPtr<CDivisionWord> word;
            if (const auto shape = findShape(*piece, clearPieces)) {
                CShapedObject object(piece->GetRect());
                object.OwnRegion = shape;
                word = CreateDivisionWord(object, region, DWK_TextWord);
            } else {
                word = CreateDivisionWord(CShapedObject(narrowToLine(piece->GetRect())), region, DWK_TextWord);
            }
            // Null means that nothing of the piece lies in the region. Text above the lowest
            // qualities is also dropped if less than half its height is left: 14 rows of 30 are
            // too few, 15 are enough.
            if (!word || (quality > CQuality(204) && 2 * word->GetRect().Height() < piece->GetRect().Height()))
                continue;
            word->Quality = quality;
            word->PunctuationQuality = getMarkQuality(*piece);
            const CSInterval kernel = isHieroglyphic() ? CSInterval() : findKernel(*piece);
            // Clipping or narrowing may have cut into the kernel's rows; the word then keeps the
            // kernel it was created with.
            if (!kernel.IsEmpty() && Contains(GetRows(word->GetRect()), kernel)) {
                word->KernelTop = kernel.start;
                word->KernelBottom = kernel.end;
            }
            words.Add(std::move(word));
        }
        // Only now, as a drawing may come later in the list than the words in it.
        deleteInsideShapes(words);
        return words;
    }

    CSRect narrowToLine(const CSRect& piece) const
    {
        const CSRect full = piece & rect;
        // An overlap of 10 takes 6 rows off each edge, so neighbours 40 high end up 2 apart. The
        // limit of a quarter leaves at least half the height, so createWords does not drop a word
        // for narrowing alone.
        const CSRect narrowed = Inflated(full, 0, -std::min(full.Height() / 4, 3 * lineOverlap / 5));
        // A piece that reaches into the region only with its outer rows would otherwise be lost.
        return region.IntersectsRect(narrowed) ? narrowed : full;
    }

    // A drawing counts with its ink if text stands in its rectangle. Null: the piece fills its rectangle.
    Vtl::CPtr<const Image::IRegion> findShape(const CLineFragment& piece, const CLineFragments& clearPieces) const
    {
        if (isSourceText || piece.GetTextQuality() > CQuality(102))
            return nullptr;
        const auto& fragments = piece.GetWordFragments();
        if (fragments.Size() == 1 && fragments[0]->HasShape())
            return fragments[0]->OwnRegion;
        const CSRect& rect = piece.GetRect();
        // Without clear text in it the rectangle will do, which saves drawing the ink.
        if (!HasObjectsInRect(clearPieces, rect))
            return nullptr;
        Vtl::CArray<Vtl::CPtr<const CRasterComponent>> components;
        for (const auto& fragment : fragments)
            if (fragment->RasterInfo)
                components.AppendArray(fragment->RasterInfo->Components);
        const auto rows =
            ImageWrapper::GetImageServices()->GetRunLengthData(content.ExtendedImage->CreateImage(rect, components));
        const CRegionPtr ink = CreateEmptyRegion();
        // The rows count from the corner of the image, so they are moved to where the piece stands
        // on the page.
        ink->SetRows(rows->GetRows(), rows->GetRowCount(), {rect.left, rect.top});
        return ink->Intersects(region) ? ink : nullptr;
    }

    // The rows of its small letters; without a clear band, all of its rows.
    static CSInterval findKernel(const CLineFragment& piece)
    {
        const CSInterval rows = GetRows(piece.GetRect());
        Vtl::CArray<int> tops, bottoms;
        for (const auto& fragment : piece.GetWordFragments()) {
            if (!fragment->RasterInfo)
                continue;
            for (const auto& component : fragment->RasterInfo->Components) {
                // Leaves out dots and other specks: in a piece of 40 rows a component must have
                // more than 10.
                if (4 * component->GetRect().Height() > rows.Length()) {
                    tops.Add(component->GetRect().top);
                    bottoms.Add(component->GetRect().bottom);
                }
            }
        }
        if (tops.empty())
            return rows;
        // Tall letters start higher and descenders end lower, so the top is taken late in its
        // order and the bottom early. Tops of 10, 10, 18, 18 and bottoms of 40, 40, 40, 48 give a
        // kernel from 18 to 40.
        const CSInterval kernel(GetQuantile(std::move(tops), {2, 3}), GetQuantile(std::move(bottoms), {1, 3}));
        return 4 * kernel.Length() < rows.Length() ? rows : kernel;
    }

    // What lies in a drawing is a part of it. Many drawings are rather a map or a halftone: there it would take too
    // long, and no columns are to be found.
    static void deleteInsideShapes(CPieceWords& words)
    {
        constexpr int maxShapesCount = 100;
        CPieceWords shapes;
        for (const auto& word : words)
            if (word->HasShape())
                shapes.Add(word);
        if (shapes.Size() > maxShapesCount)
            return;
        // The rectangle alone is not enough: a word in the white of a drawing's rectangle stays as
        // long as it does not touch the ink. The list of shapes holds pointers of its own, so a
        // drawing removed from the words can still be compared with the rest.
        std::erase_if(words, [&](const auto& word) {
            return std::ranges::any_of(shapes, [&](const auto& shape) {
                return shape != word && Contains(shape->GetRect(), word->GetRect()) &&
                       RegionIntersects(*shape->OwnRegion, *word);
            });
        });
    }

    const CPageContent& content;
    const Image::IRegion& region;
    const CSRect rect;
    const bool isSourceText;
    const int languageGroup;
    int lineOverlap = 0; // pixels, of neighbouring lines
};

}

std::optional<CTextPieces> FindTextPieces(const Corvaine::IPageObjects& page, const Image::IRegion& region)
{
    return CTextPiecesFinder(page, region).Find();
}

Vtl::CPtr<CDivisionWord> CreateDivisionWord(
    const CShapedObject& object, const Image::IRegion& region, TDivisionWordKind kind)
{
    // A rectangle wholly inside needs no region of its own; what the region cuts gets the
    // intersection.
    if (!object.HasShape() && region.ContainsRect(object.GetRect()))
        return new CDivisionWord(object.GetRect(), kind);
    const CRegionPtr inside = GetIntersection(*object.GetRegion(), region);
    return inside->IsEmpty() ? nullptr : new CDivisionWord(inside, kind);
}

bool IsSourcePicture(const CWordFragment& fragment)
{
    return fragment.XInfo && std::ranges::any_of(fragment.XInfo->Items, [](const auto& item) {
        return dynamic_cast<const CXRasterImageObjectInfo*>(&*item) != nullptr;
    });
}

}

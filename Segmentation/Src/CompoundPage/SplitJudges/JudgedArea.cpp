#include "CompoundPage/SplitJudges/JudgedArea.h"

#include "Pictures/Quality/Drawings.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// A lone mark or drawing is no text.
static bool isText(const CLineFragment& line)
{
    constexpr CQuality minTextQuality(102);
    const auto& words = line.GetWordFragments();
    return line.GetTextQuality() >= minTextQuality || words.Size() != 1 ||
           words[0]->PunctuationQuality < words[0]->TextQuality;
}

CJudgedArea::CJudgedArea(const CDocumentModelContext& context, const CPageArea& area)
    : Context(context),
      Area(area),
      Objects(area.GetObjects()),
      Content(*context.PageObjects->GetContent()),
      TextHeight(area.GetTextHeight()),
      InterlineGap(area.GetInterlineGap())
{
    Vtl::CheckInternal(TextHeight > 0 && InterlineGap > 0);
}

const CConglomerates& CJudgedArea::GetConglomerates(TConglomeratesKind kind) const
{
    if (!conglomerates[kind])
        conglomerates[kind] = buildConglomerates(kind);
    return *conglomerates[kind];
}

const CSRect& CJudgedArea::GetObjectsRect() const
{
    if (!objectsRect)
        objectsRect = calculateObjectsRect();
    return *objectsRect;
}

const CSRect& CJudgedArea::GetTextRect() const
{
    if (!textRect)
        textRect = calculateTextRect();
    return *textRect;
}

const CSRect& CJudgedArea::GetContentsRect() const
{
    constexpr CPageAreaObjectTypes bareTypes{PAT_RasterComponent, PAT_Separator};
    if (!contentsRect)
        contentsRect = GetBoundingRect(Objects.GetObjects(AllPageAreaObjects - bareTypes, GetRect()));
    return *contentsRect;
}

const Vtl::CArray<const CAdditionalTextBlock*>& CJudgedArea::GetTextBlocks() const
{
    if (!textBlocks)
        textBlocks = Objects.GetSources<CAdditionalTextBlock>(GetRect());
    return *textBlocks;
}

const Vtl::CArray<const CLineFragment*>& CJudgedArea::GetTextLines() const
{
    if (!textLines) {
        textLines = Objects.GetSources<CLineFragment>(GetRect());
        std::erase_if(*textLines, [this](const CLineFragment* line) {
            const auto holdsLine = [line](const CSRect& photo) { return Contains(photo, line->GetRect()); };
            return !isText(*line) || !Area.GetRegion()->ContainsRect(line->GetRect()) ||
                   std::ranges::any_of(GetPhotos(), holdsLine);
        });
    }
    return *textLines;
}

const Vtl::CArray<Vtl::CArray<CSRect>>& CJudgedArea::GetTextRows() const
{
    if (!textRows) {
        textRows.emplace();
        Vtl::CArray<CSRect> lines = GetRects(GetTextLines());
        std::ranges::sort(lines, {}, [](const CSRect& line) { return line.top; });
        for (int bottom = 0; const CSRect& line : lines) {
            if (textRows->empty() || line.top >= bottom)
                textRows->Add({});
            textRows->back().Add(line);
            bottom = std::max<int>(bottom, line.bottom);
        }
    }
    return *textRows;
}

const Vtl::CArray<CSRect>& CJudgedArea::GetPhotos() const
{
    if (!photos)
        photos = collectPhotos();
    return *photos;
}

const Vtl::CArray<int>* CJudgedArea::GetProbabilityProfile(TProbableContent content, bool isByRows) const
{
    constexpr int minValues[] = {220, 100, 100};
    if (!isLargePage())
        return nullptr;
    const auto [profile, isNew] = profiles.try_emplace({content, isByRows});
    if (isNew) {
        Content.ProbabilityImages[content]->BuildProbabilityHistogram(
            *Area.GetRegion(), minValues[content], isByRows, profile->second);
    }
    return &profile->second;
}

CConglomerates CJudgedArea::buildConglomerates(TConglomeratesKind kind) const
{
    const int alongMargin = RoundRational({TextHeight, 2}), acrossMargin = RoundRational({TextHeight, 8});
    CSeparatorsConglomerate all;
    for (const CSeparatorVariant* separator : Objects.GetSources<CSeparatorVariant>(GetRect())) {
        if (separator->IsOneOf(kind == CGK_Visible ? SK_Visible : SK_Ruled))
            all.AddSeparator(*separator, alongMargin, acrossMargin);
    }
    all.PrepareSeparators();
    all.PruneSeparators(kind == CGK_LooseRuled ? 1 : 2);
    return all.BuildConglomerates();
}

CSRect CJudgedArea::calculateObjectsRect() const
{
    constexpr CPageAreaObjectTypes types = AllPageAreaObjects - PAT_TextBlock;
    CSRect rect;
    for (const CPageAreaObject* object :
        Objects.GetObjects(types, GetRect(), CPageAreaLineFilter::WithoutSpecks(GetResolution()))) {
        if (object->GetType() != PAT_Separator || !object->GetSource<CSeparatorVariant>().IsWhite())
            rect |= object->GetRect();
    }
    return rect;
}

CSRect CJudgedArea::calculateTextRect() const
{
    constexpr CQuality minWordQuality(256);
    CSRect rect;
    for (const CWordFragment* word : CollectObjectsInRect(*Content.WordFragments, GetRect())) {
        if (word->TextQuality >= minWordQuality && RegionIntersects(*Area.GetRegion(), *word))
            rect |= word->GetRect();
    }
    return rect;
}

// In black and white, a light photograph falls into pieces that overlap each other. One within another is something
// in its frame.
static void addPiece(CSRect rect, long long ink, Vtl::CArray<std::pair<CSRect, long long>>& drawings)
{
    const auto continues = [&](const auto& other) {
        return Intersects(other.first, rect) && !Contains(other.first, rect) && !Contains(rect, other.first);
    };
    for (auto other = std::ranges::find_if(drawings, continues); other != drawings.end();
         other = std::ranges::find_if(drawings, continues)) {
        rect |= other->first;
        ink += other->second;
        drawings.erase(other);
    }
    drawings.Add({rect, ink});
}

Vtl::CArray<CSRect> CJudgedArea::collectPhotos() const
{
    const int minSide = 3 * TextHeight, tolerance = TextHeight / 4;
    const CSRect place = Inflated(GetRect(), tolerance, tolerance);
    Vtl::CArray<std::pair<CSRect, long long>> drawings; // with their ink
    for (const CRasterComponent* drawing : CollectDrawings(Content, GetRect())) {
        const CSRect& rect = drawing->GetRect();
        if (std::min(rect.Width(), rect.Height()) >= minSide && Contains(place, rect))
            addPiece(rect, drawing->BlackPixels, drawings);
    }
    Vtl::CArray<CSRect> found;
    for (const auto& [rect, ink] : drawings) {
        if ((4 * ink >= GetArea(rect) || hasTonesAllOver(rect)) && !isMostlyInverted(rect))
            found.Add(rect);
    }
    std::ranges::sort(found, {}, &CSRect::left);
    return found;
}

// A soft photograph has little ink, but leaves no paper white.
bool CJudgedArea::hasTonesAllOver(const CSRect& place) const
{
    constexpr int minDifference = 24; // from the paper, in tones
    const Corvaine::IPageObjects& page = *Context.PageObjects;
    const Vtl::CPtr<Image::IImage> gray = page.GetImage(Image::IT_Gray);
    if (!gray)
        return false;
    Vtl::CRect rect = place;
    page.ConvertToSource(rect);
    rect = rect & Image::GetImageRect(*gray);
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader());
    const int paper = page.GetPageDarkness(), step = rect.Height() / 64 + 1;
    long long pixels = 0, toned = 0;
    for (int y = rect.top; y < rect.bottom; y += step) {
        const unsigned char* const row = reader->GetRow(y);
        toned += std::count_if(
            row + rect.left, row + rect.right, [=](unsigned char tone) { return tone >= paper + minDifference; });
        pixels += rect.Width();
        reader->ReleaseRow(y);
    }
    return 4 * toned >= 3 * pixels;
}

// Light text on a dark ground, as in the head of a table.
bool CJudgedArea::isMostlyInverted(const CSRect& place) const
{
    return std::ranges::any_of(Objects.GetSources<CInvertedZone>(place),
        [&](const CInvertedZone* zone) { return 2 * GetArea(zone->GetRect() & place) > GetArea(place); });
}

// Documents with their own text are known well enough.
bool CJudgedArea::isLargePage() const
{
    constexpr int maxSmallSide = 12; // inches
    const CSRect& page = Content.GetPageRect();
    return !Context.IsSourceText() && std::max(page.Width(), page.Height()) / GetResolution() > maxSmallSide;
}

}

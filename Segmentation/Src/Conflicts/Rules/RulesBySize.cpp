#include "Conflicts/Rules/Rules.h"

namespace Velmora {

static long long weigh(const auto& object)
{
    return WeightByQuality(GetArea(object.GetRect()), object.GetQuality());
}

bool ResolveTableVsCellsAgglomerate(
    const CConflictContext&, const CTableDocumentModelObject& table, const CIndependentCellsAgglomerate& agglomerate)
{
    return 4 * weigh(table) > 3 * weigh(agglomerate);
}

bool ResolvePictureVsCellsAgglomerate(const CConflictContext&, const CPictureDocumentModelObject& picture,
    const CIndependentCellsAgglomerate& agglomerate)
{
    return !Contains(agglomerate.GetRect(), picture.GetRect());
}

bool ResolveScreenshotVsCellsAgglomerate(const CConflictContext&, const CScreenshotDocumentModelObject& screenshot,
    const CIndependentCellsAgglomerate& agglomerate)
{
    return weigh(screenshot) > weigh(agglomerate);
}

bool ResolveChartVsCellsAgglomerate(
    const CConflictContext&, const CChartDocumentModelObject& chart, const CIndependentCellsAgglomerate& agglomerate)
{
    return weigh(chart) > weigh(agglomerate);
}

bool ResolvePictureVsHandwrittenMark(const CConflictContext&, const CPictureDocumentModelObject& picture,
    const CHandwrittenMarkDocumentModelObject& mark)
{
    const long long markWeight = WeightByQuality(GetArea(mark.GetRect()), mark.GetVsPictureQuality());
    return GetArea(picture.GetRect()) > 2 * markWeight;
}

}

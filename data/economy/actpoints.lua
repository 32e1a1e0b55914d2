-- Currencies that regenerate over time, and the prices for buying more of them.
-- Given: everything. The game server has a copy (docs/data.md).
return function(write)
    local Crystal, ActionPt, Token, ChallengeNum = 6, 8, 9, 14
    write("actpoint/actpointrecover", {
        {currencyType = ActionPt, recoverTime = 360, recoverPoint = 1, maxPoint = 300},
        {currencyType = Token, recoverTime = 3600, recoverPoint = 1, maxPoint = 30},
        {currencyType = Crystal, recoverTime = 3600, recoverPoint = 0, maxPoint = -1},
        {currencyType = ChallengeNum, recoverTime = 28800, recoverPoint = 1, maxPoint = 3},
    })

    -- {currency, amount, purchases a day that don't need the monthly card, prices}
    local rows = {}
    for _, offer in ipairs {
        {ActionPt, 80, 1, {60, 90, 120, 150, 180}},
        {Token, 10, 2, {50, 50, 60, 60, 70, 80, 90, 100, 110, 120}},
        {Crystal, 2000, 99, {20, 30, 30, 40, 40, 40, 50, 50}},
        {ChallengeNum, 1, 1, {60, 90, 120, 150}},
    } do
        local currency, point, vip, prices = unpack(offer)
        for number, price in ipairs(prices) do
            table.insert(rows, {currencyType = currency, buyAmt = number - 1, vip = number > vip or nil, costType = 1, costParam = 1,
                                costValue = price, point = point})
        end
    end
    write("actpoint/actpointbuy", rows)
end

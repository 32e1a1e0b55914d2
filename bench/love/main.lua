-- 10,000 moving sprites with the same picture, as in bench/sprites.h. Prints the frames per second after five
-- seconds.
-- The argument is the size of the sprites.
local sprites, frames, size, started, picture, canvas = {}, 0
local function place() return math.random() * 1136, math.random() * 640 end

function love.load(arguments)
    size = tonumber(arguments[1]) or 32
    local coin = love.image.newImageData(64, 64)
    coin:mapPixel(function(x, y) return 1, 0.8, 0.2, (x - 32) ^ 2 + (y - 32) ^ 2 < 30 ^ 2 and 1 or 0 end)
    picture = love.graphics.newImage(coin)
    canvas = love.graphics.newCanvas()
    for i = 1, 10000 do
        local fromX, fromY = place()
        local toX, toY = place()
        sprites[i] = { x = fromX, y = fromY, fromX = fromX, fromY = fromY, toX = toX, toY = toY, time = 0 }
    end
    started = love.timer.getTime()
end

function love.update()
    for _, sprite in ipairs(sprites) do
        sprite.time = sprite.time + 1 / 60
        if sprite.time >= 1 then
            sprite.time, sprite.fromX, sprite.fromY = 0, sprite.toX, sprite.toY
            sprite.toX, sprite.toY = place()
        end
        sprite.x = sprite.fromX + (sprite.toX - sprite.fromX) * sprite.time
        sprite.y = sprite.fromY + (sprite.toY - sprite.fromY) * sprite.time
    end
end

function love.draw()
    love.graphics.setCanvas(canvas)
    love.graphics.clear()
    local scale = size / picture:getWidth()
    for _, sprite in ipairs(sprites) do love.graphics.draw(picture, sprite.x, sprite.y, 0, scale, scale) end
    love.graphics.setCanvas()
    -- Forces the drawing, since a software renderer skips what isn't read.
    canvas:newImageData(nil, 1, 0, 0, 1, 1)
    frames = frames + 1
    local seconds = love.timer.getTime() - started
    if seconds > 5 then
        print(("%d units: %.1f frames a second"):format(size, frames / seconds))
        love.event.quit()
    end
end

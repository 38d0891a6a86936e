if curBeat == 4 then
setTextString('sung','I sat upon a rope and that was that')
end
if curBeat == 20 then
setTextString('sung','I said I sat and that was really that')
end
if curBeat == 36 then
setTextString('sung','It was a rope and now the rope is flat')
end
if curBeat == 69 then
setTextString('sung','Am I in the way?')
end
if curBeat == 77 then
setTextString('sung','Then the way is mine.')
end
if curBeat == 68 then
doTweenZoom('hush','camGame','1.15','0.54')
end
if curBeat == 82 then
doTweenZoom('hush','camGame','1','1.07')
end
if curBeat == 84 or curBeat == 100 or curBeat == 116 then
triggerEvent('Add Camera Zoom','0.03','','0.5')
end
if curBeat % 16 then
triggerEvent('Play Animation','SingLongStart2','2')
end
if curBeat >= 132 and curBeat < 134 then
cameraShake('stage','0.2','0.05')
end
if curStep >= 330 and curStep < 336 then
cameraShake('stage','0.1','0.012')
end

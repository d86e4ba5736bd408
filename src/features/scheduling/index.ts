export { editScheduleInstruction } from './operations/editScheduleInstruction';
export { createHoliday, deleteHoliday, fetchHolidays, loadHolidays } from './operations/holidays';
export { getSchedule, loadSchedules } from './operations/readSchedules';
export {
  addSchedule,
  deleteMasterScheduleSingleDate,
  deleteSchedule,
  editMasterSchedule,
  editMasterScheduleSingleDate,
} from './operations/schedules';
